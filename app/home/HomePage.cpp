#include "app/home/HomePage.h"

#include "app/frame/Pages.h"
#include "app/frame/thunks.h"
#include "app/friends/UserCarousel.h"
#include "app/games/GameCarousels.h"
#include "app/home/HomeFTUEGameGrid.h"
#include "app/home/UserAndFriendsSection.h"
#include "app/home/UserInfoWidget.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/users/slices.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/scrolling/RefreshScrollingFrame.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace app {

using namespace vuxel;

namespace {
const PageEntry HOME(AppPage::Home, [](const PageInfo&) { return make<HomePage>({}); });
}

void HomePage::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::FetchHomePageData.GetFetchingStatus(store);
  props.localUser = store[slices::Users].get(store[slices::LocalUserId]);
  props.isOpen = currentRoute(store)->front().name == AppPage::Home;
  props.isCompact = store[slices::FormFactor] == FormFactor::COMPACT;
  props.isFTUE = store[slices::GameSortGroups].get(Constants::GameSortGroups::HomeGames).size() == 1;
}

void HomePage::didUpdate(const Props& previous, const NoState&) {
  constexpr double LONG_AWAY = 300;  // in seconds: whoever only looks at another tab finds all as they left it
  if (previous.isOpen == props.isOpen) return;
  if (!props.isOpen) {
    _left = engine::now();
  } else if (props.status == RetrievalStatus::Done && engine::now() - _left > LONG_AWAY) {
    (void)thunks::RenewPeople(service<Session>());  // the games renew themselves
  }
}

Element HomePage::render() {
  const auto retry = [this] { return thunks::FetchHomePageData(service<Session>()); };
  const Element content = make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                                              .renderOnLoaded = [this] { return renderColumn(); },
                                                              .onRetry = retry,
                                                              .debugName = "HomePage"});
  return make<widgets::PageWithTopBar>({.children = {{"Loaded", content}}});
}

Element HomePage::renderColumn() {
  const double margin = props.isCompact ? 24 : 48;
  const auto openProfile = [this] {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ViewUserProfile, .detail = props.localUser->id});
  };
  const Element person =
      Frame({Size = {WHOLE, 36}, Padding = {margin, 0}},
            {{"Info", make<UserInfoWidget>({.localUserModel = props.localUser, .onActivated = openProfile})}});
  const Element games = props.isFTUE
                            ? make<HomeFTUEGameGrid>({.margin = margin})
                            : make<GameCarousels>({.gameSortGroup = Constants::GameSortGroups::HomeGames,
                                                   .page = AppPage::Home,
                                                   .margin = margin,
                                                   .friendFooterEnabled = flags::GetEnableFriendFooterOnHomePage()});
  Children sections;
  if (flags::UseHomePageWithAvatarViewportFrame()) {
    sections = {{"UserAndFriendsSection",
                 make<UserAndFriendsSection>(
                     {.localUserModel = props.localUser, .onActivated = openProfile, .margin = margin})}};
  } else {
    sections = {{"TitleSection", props.localUser ? person : nothing},
                {"FriendSection", make<UserCarousel>({.margin = margin})}};
  }
  sections.push_back({"GameDisplay", games});
  return make<widgets::RefreshScrollingFrame>(
      {.refresh = [this] { return thunks::RefreshHomePageData(service<Session>()); },
       .parentAppPage = AppPage::Home,
       .attributes = {Gap = 24, Padding = {0, 24, 0, 48}},
       .children = std::move(sections)});
}

}  // namespace app
