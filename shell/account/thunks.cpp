#include "shell/account/thunks.h"

#include "shell/account/actions.h"
#include "shell/account/requests.h"
#include "shell/account/slices.h"

namespace shell {

namespace {

Promise<Done> load(Session& session) {
  const Balances now = co_await requests::GetBalances(session.networking);
  const Balances known = session.state()[slices::Balances];
  session.dispatch(
      actions::SetBalances{now.console ? now.console : known.console, now.total ? now.total : known.total});
  if (!now.console) throw Failure("Nobody told what can be spent");
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchBalances{"ConsoleBalances", load};

}  // namespace shell
