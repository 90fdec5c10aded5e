#pragma once

#include <optional>

namespace shell {

// Of the signed-in user, in Tokka; nothing for what is not known.
struct Balances {
  std::optional<double> console;  // what the shell shows, and what can be spent here
  std::optional<double> total;
  bool isAwaited = false;  // they are about to change
  bool operator==(const Balances&) const = default;
};

}  // namespace shell
