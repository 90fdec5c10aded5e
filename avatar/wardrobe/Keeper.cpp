#include "avatar/wardrobe/Keeper.h"

#include "avatar/wardrobe/thunks.h"
#include "common/events/ConnectionState.h"
#include "common/http/askAnew.h"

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

void Keeper::load() {
  if (_session.userId().empty()) return;
  (void)askUntilAnswered<Done>(_session, [&session = _session, turn = _loads.begin()] {
    if (!turn.isCurrent()) return Promise<Done>();
    if (thunks::GetAvatarRules.GetFetchingStatus(session.state()) != RetrievalStatus::Done)
      (void)thunks::GetAvatarRules(session);
    return thunks::GetAvatarData(session);
  });
}

}  // namespace avatar
