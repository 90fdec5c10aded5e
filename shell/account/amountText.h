#pragma once

#include <optional>
#include <string>

#include "base/Text.h"
#include "shell/look/groupDigits.h"

namespace shell {

inline std::string amountText(const std::optional<double>& amount) {  // "-" for an unknown one
  return amount ? groupDigits(numberText(*amount)) : "-";
}

}  // namespace shell
