#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/account/SessionSignals.h"
#include "shell/look/isOnConsole.h"
#include "shell/packages/requests.h"

namespace shell {

namespace {

// Tells the console what its people like to see of themselves: packages, games, time in company.
class StatisticsKeeper final : public Owner {
 public:
  explicit StatisticsKeeper(Session& session) : _session(session) {
    if (!_bridge) return;
    listen(sessionSignals().worn, [this](const AssetId&) { run(countPackages()); });
    listen(_bridge->viewChanged, [this](int view) {
      constexpr int GAME = 1;
      if (view == GAME) run(countGame());
    });
    run(countPackages());
    if (isOnConsole()) run(countParty());
  }
  ~StatisticsKeeper() override = default;

 private:
  Promise<Done> countPackages() {
    const auto packages = co_await requests::GetOwnedPackages(_session.networking, _session.userId());
    co_await _bridge->heroStat("AvatarsEquipped", static_cast<double>(packages.size()));
    co_return Done{};
  }

  Promise<Done> countGame() {
    if (const auto busy = _counting.enter()) co_await _bridge->heroStat("GamesCount", std::nullopt);
    co_return Done{};
  }

  Promise<Done> countParty() {  // each whole minute
    constexpr double MINUTE = 60;
    std::optional<double> since;
    while (true) {
      const auto members = co_await _bridge->partyMembers().outcome();
      if (!members.isSuccess() || members.unwrap().size() < 2) {
        since.reset();
      } else if (!since) {
        since = engine::now();
      } else if (engine::now() - *since >= MINUTE) {
        *since += MINUTE;
        co_await _bridge->heroStat("PartyCount", std::nullopt).outcome();
      }
      co_await wait(MINUTE);
    }
  }

  Session& _session;
  const std::shared_ptr<engine::ConsoleBridge> _bridge = engine::current().host().console.bridge;
  Busy _counting;
};

const WhileSignedIn STATISTICS{Program::Shell, [](Session& session) -> std::shared_ptr<void> {
                                 return std::make_shared<StatisticsKeeper>(session);
                               }};

}  // namespace

}  // namespace shell
