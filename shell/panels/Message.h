#pragma once

#include <cstdint>
#include <string_view>

namespace shell {

// What the shell tells by number: people quote it, the analytics count it. Its words are keys of the table of texts.
struct Message {
  enum class Kind : std::uint8_t { Error, Alert } kind = Kind::Error;
  int number = 0;
  std::string_view title, text;
  bool operator==(const Message&) const = default;
};

}  // namespace shell
