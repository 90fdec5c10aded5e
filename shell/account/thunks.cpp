#include "shell/account/thunks.h"

#include "shell/account/actions.h"
#include "shell/account/requests.h"

namespace shell {

namespace {

Promise<Done> load(Session& session) {
  const Balances now = co_await requests::GetBalances(session.networking);
  session.dispatch(actions::SetBalances{now.console, now.total});
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchBalances{"ConsoleBalances", load};

}  // namespace shell
