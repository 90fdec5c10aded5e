#include "avatar/wardrobe/Keeper.h"

#include "avatar/wardrobe/thunks.h"
#include "common/events/ConnectionState.h"
#include "common/http/RetryPause.h"

namespace avatar {

Keeper::Keeper(Session& session, IsSeen isFigureSeen)
    : saver(session), _session(session), _ownership(session), _isFigureSeen(isFigureSeen) {
  listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) { follow(now, before); });
  load();
}

void Keeper::follow(const kelta::State& now, const kelta::State& before) {
  const bool isShown = _isFigureSeen(now), wasShown = std::exchange(_isShown, isShown);
  const bool isConnectedAgain = now[slices::ConnectionState] && !before[slices::ConnectionState];
  if ((isShown && !wasShown) || isConnectedAgain) load();
  saver.setShown(isShown);
}

// What is put on in the first moment waits, and goes on top of what another device has changed.
void Keeper::load() {
  constexpr double PATIENCE = 5;
  if (!_turn) {
    _turn = turnToDress().enter();
    _patience.cancel();
    _patience = engine::after(PATIENCE, [this] { _turn = nullptr; });
  }
  run(insist());
}

Promise<Done> Keeper::insist() {
  const auto turn = _loads.begin();
  for (RetryPauses pauses; turn.isCurrent() && !_session.userId().empty(); co_await pauses.next()) {
    const auto avatar = thunks::GetAvatarData(_session);
    if (thunks::GetAvatarRules.GetFetchingStatus(_session.state()) != RetrievalStatus::Done)
      (void)thunks::GetAvatarRules(_session);
    const bool isLoaded = (co_await avatar.outcome()).isSuccess();
    _turn = nullptr;
    if (isLoaded) break;
  }
  co_return Done{};
}

}  // namespace avatar
