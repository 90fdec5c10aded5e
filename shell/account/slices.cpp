#include "shell/account/slices.h"

#include <algorithm>

#include "packages/kelta/handlers.h"
#include "shell/account/actions.h"

namespace shell {

const kelta::Slice<Gamer> slices::Gamer{"Gamer",
                                        {},
                                        [](shell::Gamer gamer, const actions::SetGamer& action) {
                                          gamer.gamertag = action.gamertag;
                                          gamer.platformId = action.platformId;
                                          return gamer;
                                        },
                                        kelta::put(&shell::Gamer::accountName, &actions::SetAccountName::name)};

const kelta::Slice<Balances> slices::Balances{
    "Balances",
    {},
    kelta::put(&shell::Balances::isAwaited, &actions::AwaitBalances::isAwaited),
    [](shell::Balances balances, const actions::SetBalances& action) {
      balances.console = action.console;
      balances.total = action.total;
      return balances;
    }};

const kelta::Slice<std::optional<int>> slices::VoteCount{
    "VoteCount",
    {},
    [](const std::optional<int>&, const actions::SetVoteCount& action) { return std::optional(action.count); },
    [](const std::optional<int>& count, const actions::CountVote& action) {
      return std::optional(std::max(0, count.value_or(0) + action.change));
    }};

}  // namespace shell
