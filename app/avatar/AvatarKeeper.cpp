#include "app/avatar/AvatarKeeper.h"

#include <algorithm>

#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/detailsPages.h"
#include "common/account/slices.h"
#include "common/navigation/slices.h"

namespace app {

AvatarKeeper::AvatarKeeper(Session& session, const Analytics& analytics) : _session(session), _keeper(session) {
  listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) { follow(now, before); });
  listen(_keeper.saver.savesScales, [&session, &analytics](const avatar::Scales& now, const avatar::Scales& before) {
    if (avatar::EditorRules::of(avatar::runningEditor()).reportsScalesWhenSaved)
      avatar::reports::setScales(session.state(), analytics.EventStream, now, before);
  });
}

// What is opened from the details of a thing leads back to the page where it was found.
void AvatarKeeper::leaveDetails(const kelta::State& now) const {
  const std::vector<PageInfo>& route = *currentRoute(now);
  const bool hasLeft = route.back().name != AppPage::ItemDetails && now[avatar::slices::TryOn].item;
  const RouteHistory& history = now[slices::Navigation].history;
  const bool isKept = std::ranges::any_of(history, [](const Route& one) {
    return std::ranges::find(*one, AppPage::ItemDetails, &PageInfo::name) != one->end();
  });
  if (hasLeft && isKept) avatar::thunks::CloseAllItemDetails(_session.store);
}

// Who comes back finds the figure beside the list again.
void AvatarKeeper::endFullViews(AppPage top) const {
  using avatar::PageTable;
  if (top != AppPage::AvatarEditor) _session.dispatch(avatar::actions::EndFullViews{PageTable::Redesigned});
  if (top != AppPage::Catalog) _session.dispatch(avatar::actions::EndFullViews{PageTable::Catalog});
}

// Home and the editor show what has been changed on another device, too.
void AvatarKeeper::follow(const kelta::State& now, const kelta::State& before) {
  _keeper.setShown(avatar::shotOf(now).has_value());
  leaveDetails(now);
  const PageInfo &top = getCurrentPage(now), &topBefore = getCurrentPage(before);
  if (top != topBefore) endFullViews(top.name);
  const bool showsAvatar = top.name == AppPage::Home || top.name == AppPage::AvatarEditor;
  const bool isNew = top.name != topBefore.name || now[slices::LocalUserId] != before[slices::LocalUserId];
  if (showsAvatar && isNew) _keeper.load();
}

}  // namespace app
