#pragma once

#include <string>
#include <string_view>

#include "common/SharedNames.h"
#include "shell/account/Balances.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct SetGamer {  // who plays on the console
  static constexpr std::string_view type = "SetXboxUser";
  std::string gamertag, platformId;
};
struct SetAccountName {  // of their account on the site
  static constexpr std::string_view type = "SetKivoraUser";
  std::string name;
};
struct SetBalances {
  static constexpr std::string_view type = "SetBalances";
  std::optional<double> console, total;
};
struct AwaitBalances {  // somebody has paid, and the amounts will change
  static constexpr std::string_view type = "AwaitBalances";
  bool isAwaited = false;
};
struct SetVoteCount {
  static constexpr std::string_view type = "SetVoteCount";
  int count = 0;
};
struct CountVote {  // 1: a place that had no vote of the user; -1: the user has taken one back
  static constexpr std::string_view type = "CountVote";
  int change = 0;
};

}  // namespace shell::actions
