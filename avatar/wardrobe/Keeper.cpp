#include "avatar/wardrobe/Keeper.h"

#include <algorithm>

#include "avatar/wardrobe/thunks.h"
#include "common/events/ConnectionState.h"

namespace avatar {

Keeper::Keeper(Session& session) : saver(session), _session(session), _ownership(session) {
  listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) {
    if (now[slices::ConnectionState] && !before[slices::ConnectionState]) load();
  });
}

void Keeper::setShown(bool isShown) {
  if (isShown == std::exchange(_isShown, isShown)) return;
  saver.setShown(isShown);
  if (isShown) load();
}

void Keeper::load() { run(insist()); }

Promise<Done> Keeper::insist() {
  constexpr double FIRST_PAUSE = 2, LONGEST_PAUSE = 30;
  const auto turn = _loads.begin();
  for (double pause = FIRST_PAUSE; turn.isCurrent() && !_session.userId().empty();
       pause = std::min(2 * pause, LONGEST_PAUSE)) {
    const auto avatar = thunks::GetAvatarData(_session);
    if (thunks::GetAvatarRules.GetFetchingStatus(_session.state()) != RetrievalStatus::Done)
      (void)thunks::GetAvatarRules(_session);
    if ((co_await avatar.outcome()).isSuccess()) break;
    co_await wait(pause);
  }
  co_return Done{};
}

}  // namespace avatar
