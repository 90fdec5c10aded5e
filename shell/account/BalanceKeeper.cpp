#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/account/SessionSignals.h"
#include "shell/account/actions.h"
#include "shell/account/requests.h"
#include "shell/account/slices.h"
#include "shell/account/thunks.h"

namespace shell {

namespace {

// Knows what the user has, and looks again when they have paid with money: the console credits late.
class BalanceKeeper final : public Owner {
 public:
  explicit BalanceKeeper(Session& session) : _session(session) {
    const auto& bridge = engine::current().host().console.bridge;
    if (!bridge) return;
    listen(sessionSignals().paid, [this] { run(awaitCredit()); });
    listen(bridge->consumed, [this](int result, const auto&) {
      constexpr int CREDITED = 3;
      if (result == CREDITED) return run(awaitCredit());
      _session.dispatch(actions::AwaitBalances{false});
    });
    run(countVotes());
  }
  ~BalanceKeeper() override = default;

 private:
  Balances balances() const { return _session.state()[slices::Balances]; }

  Promise<Done> awaitCredit() {
    constexpr int LOOKS = 6;
    const auto turn = _turns.begin();
    if (!balances().console || !balances().total) co_await thunks::FetchBalances(_session).outcome();
    if (!balances().isAwaited) _before = balances();  // else those before the first purchase
    _session.dispatch(actions::AwaitBalances{true});
    for (int look = 1; look <= LOOKS; ++look) {
      const auto total = requests::GetTotalBalance(_session.networking);
      const Balances now{co_await requests::GetConsoleBalance(_session.networking), co_await total};
      if (!turn.isCurrent()) co_return Done{};
      if (now.console && now.total && now.console != _before.console && now.total != _before.total) {
        _session.dispatch(actions::SetBalances{now.console, now.total});
        break;
      }
      co_await wait(look * look);
    }
    if (turn.isCurrent()) _session.dispatch(actions::AwaitBalances{false});
    co_return Done{};
  }

  Promise<Done> countVotes() {
    const Result<int> count = co_await requests::GetVoteCount(_session.networking).outcome();
    _session.dispatch(actions::SetVoteCount{count.isSuccess() ? count.unwrap() : 0});
    co_return Done{};
  }

  Session& _session;
  Balances _before;
  Newest _turns;
};

const WhileSignedIn BALANCES{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> { return std::make_shared<BalanceKeeper>(session); }};

}  // namespace

}  // namespace shell
