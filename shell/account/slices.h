#pragma once

#include <string>

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"
#include "shell/account/Balances.h"

SHARED_NAMES(shell)

namespace shell {

struct Gamer {
  std::string gamertag, platformId;  // on the console
  std::string accountName;           // on the site
  bool operator==(const Gamer&) const = default;
};

namespace slices {
extern const kelta::Slice<shell::Gamer> Gamer;
extern const kelta::Slice<shell::Balances> Balances;
extern const kelta::Slice<std::optional<int>> VoteCount;  // places that the user has voted on
}  // namespace slices

}  // namespace shell
