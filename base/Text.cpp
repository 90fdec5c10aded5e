#include "base/Text.h"

#include <charconv>
#include <cmath>
#include <cstddef>

std::string numberText(double value) {
  if (std::isnan(value)) return "nan";
  if (std::isinf(value)) return value < 0 ? "-inf" : "inf";
  if (value == 0) return "0";
  char buffer[400];
  if (std::trunc(value) != value) {  // what calculations leave behind the 14th digit is noise
    const auto rounded = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::scientific, 13).ptr;
    std::from_chars(buffer, rounded, value);
  }
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed).ptr;
  return std::string(buffer, end);
}

std::string lowered(std::string_view text) {
  std::string out(text);
  for (char& c : out) c = toLower(c);
  return out;
}

std::vector<std::string_view> split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> pieces;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find(separator), text.size());
    if (end > 0) pieces.push_back(text.substr(0, end));
    text.remove_prefix(std::min(text.size(), end + separator.size()));
  }
  return pieces;
}

std::string fill(std::string_view text, const std::vector<std::string>& values) {
  std::string out;
  std::size_t next = 0;
  while (true) {
    const std::size_t marker = text.find("%s");
    out += text.substr(0, marker);
    if (marker == std::string_view::npos) return out;
    if (next < values.size()) out += values[next];
    ++next;
    text.remove_prefix(marker + 2);
  }
}
