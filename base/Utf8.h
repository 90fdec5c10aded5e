#pragma once

#include <cstddef>
#include <string>
#include <string_view>

struct CodePoint {
  char32_t value = 0xFFFD;
  std::size_t size = 1;  // in bytes; of a malformed sequence the part that cannot be read
  bool isValid = false;
};
CodePoint decodeUtf8(std::string_view text, std::size_t at = 0);  // `at` lies inside the text
std::size_t countCharacters(std::string_view text);
bool isValidUtf8(std::string_view text);
std::string validUtf8(std::string_view text);  // with U+FFFD for what cannot be read
