#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

#include "base/Error.h"

// An enumeration whose members' texts are their names:
//   ENUMERATION(VoteStatus, VotedUp, VotedDown, NotVoted);
// Where texts cross into stored data, the host or a service, a member's name is part of that format.
#define ENUMERATION(Type, ...)                                                       \
  enum class Type { __VA_ARGS__ };                                                   \
  [[maybe_unused]] constexpr std::string_view namesOf(Type) { return #__VA_ARGS__; } \
  [[maybe_unused]] constexpr std::string_view typeNameOf(Type) { return #Type; }

template <class E>
concept Enumeration = requires(E member) {
  namesOf(member);
};

namespace enumeration_detail {

constexpr std::size_t count(std::string_view names) {
  std::size_t commas = 0;
  for (const char c : names) commas += c == ',' ? 1 : 0;
  return commas + 1;
}

template <Enumeration E>
constexpr auto split() {
  constexpr std::string_view ALL = namesOf(E{});
  std::array<std::string_view, count(ALL)> names;
  std::string_view rest = ALL;
  for (std::string_view& name : names) {
    const std::size_t comma = rest.find(',');
    name = rest.substr(0, comma);
    rest.remove_prefix(comma == std::string_view::npos ? rest.size() : comma + 1);
    while (rest.starts_with(' ')) rest.remove_prefix(1);
  }
  return names;
}

}  // namespace enumeration_detail

// All members' texts, in order.
template <Enumeration E>
inline constexpr auto NAMES = enumeration_detail::split<E>();

template <Enumeration E>
constexpr std::string_view toText(E member) {
  const auto place = static_cast<std::size_t>(member);
  return place < NAMES<E>.size() ? NAMES<E>[place] : std::string_view();
}

template <Enumeration E>
constexpr std::optional<E> fromText(std::string_view name) {  // nothing for an unknown name
  for (std::size_t i = 0; i < NAMES<E>.size(); ++i) {
    if (NAMES<E>[i] == name) return static_cast<E>(i);
  }
  return std::nullopt;
}

// For the strict ones: throws for an unknown name.
template <Enumeration E>
E expectFromText(std::string_view name) {
  if (const auto member = fromText<E>(name)) return *member;
  throw Error(std::string(typeNameOf(E{})) + " Enum has no value: " + std::string(name));
}
