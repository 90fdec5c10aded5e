#include "shell/settings/thunks.h"

#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/account/WhileSignedIn.h"
#include "shell/settings/actions.h"

namespace shell {

namespace {

std::string address() { return Url().API_URL + "user/CrossPlayStatus"; }

// Knows with whom and what the user may play.
class GameplayKeeper final : public Owner {
 public:
  explicit GameplayKeeper(Session& session) : _session(session) {
    if (_bridge) listen(_bridge->unconstrained, [this] { run(checkPrivileges()); });
    run(fetchCrossPlay());
    run(checkPrivileges());
  }
  ~GameplayKeeper() override = default;

 private:
  Promise<Done> fetchCrossPlay() {
    for (double rest = 2;; rest *= 2) {
      const Result<HttpResponse> reply = co_await _session.networking.request(address()).outcome();
      if (reply.isSuccess()) {
        const auto isOn = reply.unwrap().responseBody["isEnabled"].boolean();
        if (isOn) _session.dispatch(actions::SetCrossPlay{*isOn});
        co_return Done{};
      }
      co_await wait(rest);
    }
  }

  Promise<Done> checkPrivileges() {
    constexpr int MULTIPLAYER = 254, SHARED_CONTENT = 247;
    const auto turn = _turns.begin();
    _session.dispatch(actions::SetPrivileges{});
    Privileges found;
    try {
      if (_bridge)
        found = {read(co_await _bridge->privilege(MULTIPLAYER)), read(co_await _bridge->privilege(SHARED_CONTENT))};
    } catch (const Failure&) {
      found = {};
    }
    if (turn.isCurrent()) _session.dispatch(actions::SetPrivileges{found});
    co_return Done{};
  }
  static Privilege read(const engine::ConsolePrivilege& told) { return {told.isGiven, told.textKey, told.status}; }

  Session& _session;
  const std::shared_ptr<engine::ConsoleBridge> _bridge = engine::current().host().console.bridge;
  Newest _turns;
};

const WhileSignedIn GAMEPLAY{
    [](Session& session) -> std::shared_ptr<void> { return std::make_shared<GameplayKeeper>(session); }};

}  // namespace

Promise<Done> thunks::ChangeCrossPlay(Session& session, bool isOn) {
  const HttpResponse reply = co_await session.networking.request(
      address() + "?" + makeQueryString({{"isEnabled", isOn}}), "POST", {.postBody = "", .maxRetryCount = 0});
  if (reply.responseBody["success"].boolean() == false) throw Failure("The site keeps the cross-play setting");
  session.dispatch(actions::SetCrossPlay{isOn});
  co_return Done{};
}

}  // namespace shell
