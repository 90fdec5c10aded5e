#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Plain text helpers. Letters and digits are those of ASCII, whatever the locale.
constexpr bool isDigit(char c) { return c >= '0' && c <= '9'; }
constexpr bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
constexpr bool isLetterOrDigit(char c) { return isDigit(c) || isLetter(c); }
constexpr char toLower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }
constexpr char toUpper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

std::string lowered(std::string_view text);
std::string numberText(double value);  // without exponent and locale: "7", "0.13"; a fraction has at most 14 digits
std::vector<std::string_view> split(std::string_view text, std::string_view separator);  // without empty pieces
std::string fill(std::string_view text, const std::vector<std::string>& values);         // "%s" one by one, in one pass

// The number that the whole text is. Nothing for "12abc", "", "inf", and what a Number cannot hold.
template <class Number>
std::optional<Number> toNumber(std::string_view text) {
  Number number = 0;
  const char* const end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, number);
  if (read.ec != std::errc() || read.ptr != end || !std::isfinite(static_cast<double>(number))) return {};
  return number;
}

template <class Texts>
std::string joined(const Texts& texts, std::string_view separator) {
  std::string all;
  for (auto text = texts.begin(); text != texts.end(); ++text) {
    if (text != texts.begin()) all += separator;
    all += *text;
  }
  return all;
}
