#include "shell/account/thunks.h"

#include "engine/waitAtMost.h"
#include "shell/account/actions.h"
#include "shell/account/requests.h"
#include "shell/account/slices.h"

namespace shell {

namespace {

Promise<Done> load(Session& session) {
  constexpr double PATIENCE = 2;  // in seconds: nobody spends the total
  Balances known, now;
  do {  // a reply may be older than what was credited meanwhile
    known = session.state()[slices::Balances];
    const auto total = requests::GetTotalBalance(session.networking);
    now.console = co_await requests::GetConsoleBalance(session.networking);
    co_await waitAtMost(PATIENCE, total);
    now.total = total.isSettled() ? co_await total : std::nullopt;
  } while (!(session.state()[slices::Balances] == known));
  session.dispatch(
      actions::SetBalances{now.console ? now.console : known.console, now.total ? now.total : known.total});
  if (!now.console) throw Failure("Nobody told what can be spent");
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchBalances{"ConsoleBalances", load};

}  // namespace shell
