#pragma once

#include <map>
#include <ranges>
#include <string>
#include <string_view>

#include "base/Error.h"
#include "base/Text.h"

// A thing by its name. For an unknown one the Failure tells which there are.
template <class T>
const T& findNamed(const std::map<std::string, T, std::less<>>& things, std::string_view kind, std::string_view name) {
  const auto found = things.find(name);
  if (found != things.end()) return found->second;
  throw Failure("There is no " + std::string(kind) + " \"" + std::string(name) +
                "\", but: " + joined(std::views::keys(things), ", "));
}
