#include "shell/settings/thunks.h"

#include "common/http/Networking.h"
#include "common/http/RetryPause.h"
#include "common/http/Url.h"
#include "common/http/askAnew.h"
#include "common/http/doOnce.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/settings/actions.h"
#include "shell/settings/slices.h"

namespace shell {

namespace {

std::string address() { return Url().API_URL + "user/CrossPlayStatus"; }

Promise<bool> isCrossPlayOn(const Networking& networking) {
  const HttpResponse reply = co_await networking.request(address());
  if (const auto isEnabled = reply.responseBody["isEnabled"].boolean()) co_return *isEnabled;
  throw JsonError("The reply does not tell of cross-play");
}
Promise<bool> hasChanged(const Networking& networking, bool isOn) {
  co_return co_await isCrossPlayOn(networking) == isOn;
}
Promise<bool> sendCrossPlay(const Networking& networking, bool isOn) {  // false: the site has refused it
  const HttpResponse reply = co_await networking.request(address() + "?" + makeQueryString({{"isEnabled", isOn}}),
                                                         "POST", {.postBody = "", .maxRetryCount = 0});
  co_return reply.responseBody["success"].boolean() != false;
}

// Knows with whom and what the user may play.
class GameplayKeeper final : public Owner {
 public:
  explicit GameplayKeeper(Session& session) : _session(session) {
    if (_bridge) {
      listen(_bridge->unconstrained, [this] { run(checkPrivileges()); });
      listen(_bridge->gameJoined, [this](int result, const PlaceId&) {  // somebody may have changed them elsewhere
        if (result != 0) run(checkPrivileges());
      });
    }
    run(fetchCrossPlay());
    run(checkPrivileges());
  }
  ~GameplayKeeper() override = default;

 private:
  Promise<Done> fetchCrossPlay() {
    const bool isOn = co_await askUntilAnswered<bool>(_session, [this] { return isCrossPlayOn(_session.networking); });
    _session.dispatch(actions::SetCrossPlay{isOn});
    co_return Done{};
  }

  Promise<Done> checkPrivileges() {
    const auto turn = _turns.begin();
    _session.dispatch(actions::SetPrivileges{});
    for (RetryPauses pauses; turn.isCurrent(); co_await pauses.next()) {
      const Result<Privileges> found = co_await askForPrivileges().outcome();
      if (!turn.isCurrent()) break;
      _session.dispatch(actions::SetPrivileges{found.isSuccess() ? found.unwrap() : Privileges()});
      if (found.isSuccess()) break;
    }
    co_return Done{};
  }
  Promise<Privileges> askForPrivileges() const {
    constexpr int MULTIPLAYER = 254, SHARED_CONTENT = 247;
    if (!_bridge) co_return Privileges();
    const Privilege multiplayer = read(co_await _bridge->privilege(MULTIPLAYER));
    co_return Privileges{multiplayer, read(co_await _bridge->privilege(SHARED_CONTENT))};
  }
  static Privilege read(const engine::ConsolePrivilege& told) { return {told.isGiven, told.textKey, told.status}; }

  Session& _session;
  const std::shared_ptr<engine::ConsoleBridge> _bridge = engine::current().host().console.bridge;
  Newest _turns;
};

const WhileSignedIn GAMEPLAY{Program::Shell, [](Session& session) -> std::shared_ptr<void> {
                               return std::make_shared<GameplayKeeper>(session);
                             }};

}  // namespace

Promise<Done> thunks::ChangeCrossPlay(Session& session, bool isOn) {
  const std::optional<bool> before = session.state()[slices::GameplaySettings].isCrossPlayOn;
  session.dispatch(actions::SetCrossPlay{});  // until it is known
  const Networking& networking = session.networking;
  const auto isTaken = co_await doOnce(session, sendCrossPlay(networking, isOn), true, [&networking, isOn] {
                         return hasChanged(networking, isOn);
                       }).outcome();
  const bool isChanged = isTaken.isSuccess() && isTaken.unwrap();
  session.dispatch(actions::SetCrossPlay{isChanged ? isOn : before});
  if (!isChanged) throw Failure("The site keeps the cross-play setting");
  co_return Done{};
}

}  // namespace shell
