#include <algorithm>

#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/Keeper.h"
#include "avatar/wardrobe/detailsPages.h"
#include "common/analytics/Analytics.h"
#include "common/navigation/AppPageProperties.h"
#include "common/navigation/slices.h"
#include "common/session/WhileSignedIn.h"
#include "common/thumbnails/thunks.h"
#include "common/users/UserPictures.h"

namespace app {

namespace {

// Tells the wardrobe's keeper which pages show the avatar, and ends what belongs to one of them.
class AvatarKeeper final : public Owner {
 public:
  explicit AvatarKeeper(Session& session)
      : _session(session), _keeper(session, [](const kelta::State& now) { return avatar::shotOf(now).has_value(); }) {
    listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) { follow(now, before); });
    listen(_keeper.saver.savesScales, [&session](const avatar::Scales& now, const avatar::Scales& before) {
      if (avatar::EditorRules::of(avatar::runningEditor()).reportsScalesWhenSaved)
        avatar::reports::setScales(session.state(), Analytics().EventStream, now, before);
    });
    listen(_keeper.saver.finished, [&session] {  // one's faces on the other pages
      using namespace Constants::AvatarThumbnailRequests;
      for (const auto& sizes : {USER_CAROUSEL_HEAD_SHOT(), FRIEND_CAROUSEL()})
        (void)thunks::ApiFetchUsersThumbnail(session.store, session.networking, {session.userId()}, sizes);
    });
  }
  ~AvatarKeeper() override = default;

 private:
  void follow(const kelta::State& now, const kelta::State& before) {
    leaveDetails(now);
    const PageInfo& top = getCurrentPage(now);
    if (top != getCurrentPage(before)) endFullViews(top.name);
  }

  // A page that is opened from the details of a thing leads back to where the thing was found. Only one that lies over
  // them, such as the host's shop for Tokka, leads back to the thing.
  void leaveDetails(const kelta::State& now) const {
    const std::vector<PageInfo>& route = *currentRoute(now);
    if (AppPageProperties(route.back().name).renderUnderlyingPage || !now[avatar::slices::TryOn].item) return;
    const bool isKept = std::ranges::any_of(now[slices::Navigation].history, [](const Route& one) {
      return std::ranges::find(*one, AppPage::ItemDetails, &PageInfo::name) != one->end();
    });
    if (isKept) avatar::thunks::CloseAllItemDetails(_session.store);
  }

  // Who comes back finds the figure beside the list again.
  void endFullViews(AppPage top) const {
    using avatar::PageTable;
    if (top != AppPage::AvatarEditor) _session.dispatch(avatar::actions::EndFullViews{PageTable::Redesigned});
    if (top != AppPage::Catalog) _session.dispatch(avatar::actions::EndFullViews{PageTable::Catalog});
  }

  Session& _session;
  avatar::Keeper _keeper;
};

const WhileSignedIn AVATAR{
    Program::App, [](Session& session) -> std::shared_ptr<void> { return std::make_shared<AvatarKeeper>(session); }};

}  // namespace

}  // namespace app
