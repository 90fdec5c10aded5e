#include "app/sign_up/addresses.h"

#include <algorithm>

#include "base/Text.h"

namespace app {

std::string TrimNumberString(std::string_view text) {
  std::string digits(text);
  std::erase_if(digits, [](char c) { return !isDigit(c); });
  return digits;
}

bool isStringEmail(std::string_view text) {
  for (std::size_t at = text.find('@', 1); at != std::string_view::npos; at = text.find('@', at + 1)) {
    const std::size_t dot = text.find('.', at + 2);
    if (dot != std::string_view::npos && dot + 1 < text.size()) return true;
  }
  return false;
}

bool isStringPhone(std::string_view text) {
  constexpr std::size_t FEWEST = 6;
  text.remove_prefix(std::min(text.find_first_not_of('+'), text.size()));
  return text.find_first_not_of("0123456789-.() \t\n\v\f\r") == std::string_view::npos &&
         TrimNumberString(text).size() >= FEWEST;
}

}  // namespace app
