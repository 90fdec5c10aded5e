#include "shell/settings/thunks.h"

#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/account/WhileSignedIn.h"
#include "shell/settings/actions.h"
#include "shell/settings/slices.h"

namespace shell {

namespace {

std::string address() { return Url().API_URL + "user/CrossPlayStatus"; }

Promise<Done> fetchCrossPlay(Session& session) {
  const HttpResponse reply = co_await session.networking.request(address());
  if (const auto isOn = reply.responseBody["isEnabled"].boolean()) session.dispatch(actions::SetCrossPlay{isOn});
  co_return Done{};
}
Promise<Done> learnCrossPlay(Session& session) {
  return askAnew(session, RetrievalStatus::NotStarted, [&session] { return fetchCrossPlay(session); });
}

// Knows with whom and what the user may play.
class GameplayKeeper final : public Owner {
 public:
  explicit GameplayKeeper(Session& session) : _session(session) {
    if (_bridge) listen(_bridge->unconstrained, [this] { run(checkPrivileges()); });
    (void)learnCrossPlay(session);
    run(checkPrivileges());
  }
  ~GameplayKeeper() override = default;

 private:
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
  const auto known = [&session] { return session.state()[slices::GameplaySettings].isCrossPlayOn; };
  std::optional<bool> holds = known();
  session.dispatch(actions::SetCrossPlay{});
  try {
    const HttpResponse reply = co_await session.networking.request(
        address() + "?" + makeQueryString({{"isEnabled", isOn}}), "POST", {.postBody = "", .maxRetryCount = 0});
    if (reply.responseBody["success"].boolean() != false) holds = isOn;
  } catch (const Failure& failure) {
    if (mayHaveBeenDone(failure)) holds.reset();
  }
  holds ? session.dispatch(actions::SetCrossPlay{holds}) : void(co_await learnCrossPlay(session));
  if (known() != isOn) throw Failure("The site keeps the cross-play setting");
  co_return Done{};
}

}  // namespace shell
