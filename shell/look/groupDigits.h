#pragma once

#include <string>
#include <string_view>

namespace shell {

// "1,000.55" of "1000.55": the digits of the leading number in threes, as the console's language writes them.
std::string groupDigits(std::string_view number, std::string_view locale);
std::string groupDigits(std::string_view number);  // in the language of now

}  // namespace shell
