#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Element.h"

namespace localization_tools {

vuxel::Element LinkText(std::string text, Callback<void()> onActivated);  // as large as its text, underlined

}  // namespace localization_tools
