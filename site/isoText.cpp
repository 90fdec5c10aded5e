#include "site/isoText.h"

#include <array>
#include <ctime>

namespace site {

std::string isoText(double unixTime) {
  const auto seconds = static_cast<std::time_t>(unixTime);
  std::tm fields{};
  gmtime_r(&seconds, &fields);
  std::array<char, 32> text{};
  return {text.data(), std::strftime(text.data(), text.size(), "%Y-%m-%dT%H:%M:%SZ", &fields)};
}

}  // namespace site
