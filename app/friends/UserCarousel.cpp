#include "app/friends/UserCarousel.h"

#include <algorithm>
#include <cmath>

#include "app/friends/AddFriendsTile.h"
#include "app/friends/PeopleListContextualMenu.h"
#include "app/friends/UserTile.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/screen/slices.h"
#include "common/users/UserPictures.h"
#include "common/users/friends.h"
#include "common/users/thunks.h"
#include "widgets/grids/CarouselWidget.h"
#include "widgets/grids/WindowedRow.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/menus/AnchoredMenu.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double PICTURE = 96, GAP = 12, PITCH = PICTURE + GAP;
}

void UserCarousel::mapState(const kelta::State& store, Props& props) {
  props.friends = allFriends(store);
  props.friendCount = store[slices::FriendCount];
  props.localUserId = store[slices::LocalUserId];
  props.status = thunks::ApiFetchUsersFriends.GetFetchingStatus(store, props.localUserId);
  props.formFactor = store[slices::FormFactor];
  props.isMenuOpen = store[slices::CentralOverlay].type == OverlayType::PeopleList;
}

Element UserCarousel::render() {
  if (!props.isMenuOpen) _friends = props.friends;
  const std::string title = props.friendCount == 0
                                ? text("CommonUI.Features.Label.Friends")
                                : text("Feature.Home.HeadingFriends", {{"friendCount", props.friendCount}});
  return make<widgets::CarouselWidget>({.title = title,
                                        .onSeeAll = [this] { seeAll(); },
                                        .row = _friends.empty() ? renderNobody() : renderFriends(),
                                        .margin = props.margin});
}

Element UserCarousel::renderFriends() {
  return make<widgets::WindowedRow>({.count = _friends.size() + 1,
                                     .itemSize = {PICTURE, heightOfUserTile(PICTURE)},
                                     .gap = GAP,
                                     .margin = props.margin,
                                     .renderItem = [this](std::size_t index) { return renderTile(index); }});
}

Element UserCarousel::renderNobody() {
  return Frame({Size = {WHOLE, heightOfUserTile(PICTURE)}},
               {{"Loaded", make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                                               .renderOnLoaded = [this] { return renderHint(); },
                                                               .onRetry = [this] { return load(); },
                                                               .debugName = "UserCarousel"})}});
}

Promise<Done> UserCarousel::load() {
  co_await thunks::ApiFetchUsersFriends(service<Session>(), props.localUserId,
                                        Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT());
  co_return Done{};
}

Element UserCarousel::renderHint() const {
  constexpr double NARROWEST = 154;  // beside the figure on a phone there is less: there the row is moved
  const double width = props.formFactor == FormFactor::COMPACT ? 200 : 240;
  const Element hint = AddFriendHint({Position = {PITCH, 0}, Size = {WHOLE - PITCH, PICTURE},
                                      MinSize = {NARROWEST, PICTURE}, MaxSize = {width, PICTURE}});
  return ScrollingFrame(
      {Size = {WHOLE, heightOfUserTile(PICTURE)}, Padding = {props.margin, 0, std::min(props.margin, GAP), 0},
       FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0, Elastic = Pull::Always,
       ClipsDescendants = false},
      {{"Add", make<AddFriendsTile>({.thumbnailSize = PICTURE})}, {"Hint", hint}});
}

Child UserCarousel::renderTile(std::size_t index) {
  if (index == 0) return {"Add", make<AddFriendsTile>({.thumbnailSize = PICTURE})};
  const Shared<User>& user = _friends[index - 1];
  return {user->id, make<UserTile>({.user = user, .thumbnailSize = PICTURE, .onActivated = _openMenu})};
}

void UserCarousel::seeAll() {
  dispatch(thunks::NavigateDown, flags::UniAppSeeAllFriendsWebPage()
                                     ? PageInfo{.name = AppPage::ViewFriends}
                                     : PageInfo{.name = AppPage::ViewProfile, .detail = StaticUrlPatterns::friends()});
}

// Reports count tiles from the one before the first in sight.
int UserCarousel::placeInSight(const Shared<User>& user, const Object& tile) const {
  const int place = static_cast<int>(std::find(_friends.begin(), _friends.end(), user) - _friends.begin()) + 1;
  const double moved = tile.above(Kind::ScrollingFrame)->get(CanvasPosition).x;
  const int first = static_cast<int>(std::floor(moved / PITCH)) - 1;
  return first > 1 ? place + 1 - first : place + 1;
}

void UserCarousel::openMenu(const Shared<User>& user, const Object& tile) {
  PeopleListArguments arguments;
  arguments.user = user;
  arguments.positionIndex = placeInSight(user, tile);
  arguments.anchor = widgets::anchorAt(tile);
  dispatch(actions::SetCentralOverlay{OverlayType::PeopleList, share(std::move(arguments))});
}

}  // namespace app
