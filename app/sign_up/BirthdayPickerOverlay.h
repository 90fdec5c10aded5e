#pragma once

#include <optional>

#include "base/Arguments.h"
#include "base/Callback.h"
#include "common/account/Birthday.h"

namespace app {

struct BirthdayPickerArguments : Arguments {  // of the panel that asks for a date of birth
  std::optional<Birthday> initialBirthday = {};
  Callback<void(const std::optional<Birthday>&)> onClose = {};  // nothing: none was confirmed
};

}  // namespace app
