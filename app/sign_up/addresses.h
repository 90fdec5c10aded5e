#pragma once

#include <string>
#include <string_view>

namespace app {

std::string TrimNumberString(std::string_view text);  // its digits
bool isStringEmail(std::string_view text);            // as far as that can be told without asking
bool isStringPhone(std::string_view text);

}  // namespace app
