#include "shell/games/startGame.h"

#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "engine/waitAtMost.h"
#include "shell/account/SessionSignals.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"

namespace shell {

namespace {

enum class JoinType : std::uint8_t { Place = 0, Follow = 2, OwnPlace = 3 };  // as the console numbers them

// A game that somebody has just left would hear the same press.
struct Entrance {
  Busy joining;
  double reopens = 0;
};
Entrance& entrance() { return engine::local<Entrance>(); }

bool needsEdges() {
  const engine::Host& host = engine::current().host();
  const Vector2 edges = host.screen.overscan.get();
  return host.device.tool || (host.device.kind != engine::Platform::Windows && (edges.x < 0 || edges.y < 0));
}

Promise<Done> join(Session& session, JoinType type, std::string id) {
  const auto turn = engine::now() < entrance().reopens ? nullptr : entrance().joining.enter();
  if (!turn) co_return Done{};
  if (needsEdges() && !co_await adjustEdges(session.store)) co_return Done{};
  const engine::Host& host = engine::current().host();
  if (host.device.tool) {
    (void)tell(session.store, messages::CANNOT_JOIN_FROM_TOOL);
    co_return Done{};
  }
  if (type == JoinType::Place) {
    const PlaceId placeId = id;
    const auto creator = [&] {
      const Shared<Place> place = session.state()[slices::Places].get(placeId);
      return place ? place->creatorId : UserId();
    };
    constexpr double PATIENCE = 1;  // in seconds
    if (creator().empty()) co_await waitAtMost(PATIENCE, thunks::FetchPlaceDetails(session, placeId));
    if (creator() == session.userId()) type = JoinType::OwnPlace;
  }
  const auto bridge = host.console.bridge;
  const bool hasBegun = bridge && (co_await bridge->beginGame(static_cast<int>(type), id).outcome()).isSuccess();
  if (!hasBegun) (void)tell(session.store, joinError(-1));
  co_return Done{};
}

// What the console tells of games, whoever started them.
class Joins final : public Owner {
 public:
  explicit Joins(Session& session) : _session(session) {
    const auto& bridge = engine::current().host().console.bridge;
    if (!bridge) return;
    listen(bridge->viewChanged, [](int view) {
      constexpr double MOMENT = 1;
      if (view == 0) entrance().reopens = engine::now() + MOMENT;
    });
    listen(bridge->gameJoined, [this](int result, const PlaceId& placeId) { ended(result, placeId); });
  }
  ~Joins() override = default;

 private:
  void ended(int result, const PlaceId& placeId) {
    const bool isSuccess = result == 0;
    if (isSuccess && isPublished(placeId)) {
      _session.dispatch(actions::PlayedPlace{placeId});
      _session.dispatch(actions::AllowPlaceVote{placeId});
      (void)thunks::FetchPlace(_session, placeId);
    }
    sessionSignals().joined.fire(placeId, isSuccess);
  }

  Session& _session;
};

const WhileSignedIn JOINS{Program::Shell,
                          [](Session& session) -> std::shared_ptr<void> { return std::make_shared<Joins>(session); }};

}  // namespace

void startGame(Session& session, const PlaceId& placeId) { (void)join(session, JoinType::Place, placeId); }

void followIntoGame(Session& session, const UserId& userId) { (void)join(session, JoinType::Follow, userId); }

}  // namespace shell
