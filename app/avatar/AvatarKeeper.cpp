#include "app/avatar/AvatarKeeper.h"

#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"

namespace app {

AvatarKeeper::AvatarKeeper(Session& session, const Analytics& analytics) : _saver(session), _ownership(session) {
  listen(session.store.changed,
         [this](const kelta::State& now, const kelta::State&) { _saver.setShown(avatar::shotOf(now).has_value()); });
  listen(_saver.savesScales, [&](const avatar::Scales& now, const avatar::Scales& before) {
    if (avatar::EditorRules::of(avatar::runningEditor()).reportsScalesWhenSaved)
      avatar::reports::setScales(session.state(), analytics.EventStream, now, before);
  });
}

}  // namespace app
