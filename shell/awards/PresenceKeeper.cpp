#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Selection.h"

namespace shell {

namespace {

// Tells the site that the user is here, as long as they do something and no game has the screen.
class PresenceKeeper final : public Owner {
 public:
  explicit PresenceKeeper(Session& session) : _session(session) {
    const auto& bridge = engine::current().host().console.bridge;
    if (!bridge || !(_interval > 0)) return;
    listen(bridge->viewChanged, [this](int view) {
      constexpr int SHELL = 0;
      _turns.drop();
      if (view == SHELL) run(report());
    });
    listen(engine::current().input().began, [this](const Input&, bool) { _hasActed = true; });
    listen(engine::current().selection().changed, [this] { _hasActed = true; });
    run(report());
  }
  ~PresenceKeeper() override = default;

 private:
  Promise<Done> report() {
    const auto turn = _turns.begin();
    _hasActed = true;
    while (turn.isCurrent()) {
      if (std::exchange(_hasActed, false)) {
        co_await _session.networking
            .request(Url().API_URL + "presence/register-app-presence", "POST",
                     {.postBody = "", .headers = {{"Content-Type", "application/json"}}, .maxRetryCount = 0})
            .outcome();
      }
      co_await wait(_interval);
    }
    co_return Done{};
  }

  Session& _session;
  const double _interval = flags::XboxPresencePolling();  // in seconds; 0: never
  bool _hasActed = true;
  Newest _turns;
};

const WhileSignedIn PRESENCE{Program::Shell, [](Session& session) -> std::shared_ptr<void> {
                               return std::make_shared<PresenceKeeper>(session);
                             }};

}  // namespace

}  // namespace shell
