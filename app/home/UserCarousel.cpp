#include "app/home/UserCarousel.h"

#include <algorithm>

#include "app/home/AddFriendsTile.h"
#include "app/home/PeopleListArguments.h"
#include "app/home/UserTile.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/friends.h"
#include "widgets/grids/WindowedRow.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double PICTURE = 96, GAP = 12;
}

void UserCarousel::mapState(const kelta::State& store, Props& props) {
  props.friends = allFriends(store);
  props.friendCount = store[slices::FriendCount];
  props.formFactor = store[slices::FormFactor];
}

Element UserCarousel::render() {
  const double height = heightOfUserTile(PICTURE);
  const bool isAlone = props.friendCount == 0 && friends().empty();
  const double hint = props.formFactor == FormFactor::COMPACT ? 200 : 240;
  const Element alone = Row({Size = {WHOLE, height}, LayoutOrder = 2, Padding = {props.margin, 0}, Gap = GAP},
                            {{"Add", make<AddFriendsTile>({.thumbnailSize = PICTURE})},
                             {"Hint", make<AddFriendHint>({.width = hint, .height = PICTURE})}});
  const Element row = make<widgets::WindowedRow>({.count = friends().size() + 1,
                                                  .itemSize = {PICTURE, height},
                                                  .gap = GAP,
                                                  .margin = props.margin,
                                                  .renderItem = [this](std::size_t index) { return renderTile(index); },
                                                  .layoutOrder = 2});
  return Column({LayoutOrder = props.layoutOrder, Gap = 12},
                {{"Title", renderTitle()}, {"Row", isAlone ? alone : row}});
}

Element UserCarousel::renderTitle() {
  const std::string title = props.friendCount == 0
                                ? text("CommonUI.Features.Label.Friends")
                                : text("Feature.Home.HeadingFriends", {{"friendCount", props.friendCount}});
  return ImageButton(
      {Size = {WHOLE, 26}, LayoutOrder = 1, Padding = {props.margin, 0}, Layout = Arrange::List,
       FillDirection = Axis::X, Gap = 8, VerticalAlignment = Align::Center, PressTint = false,
       Activated = [this] { dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ViewFriends}); }},
      {{"Text", TextLabel({textLook(font().Header1, theme().TextEmphasis), Text = title, FitContent = Axis::XY})},
       {"Arrow", ImageLabel({Size = 16, LayoutOrder = 1, Image = "UniApp/icons/navigation/pushRight_small",
                             ImageColor = theme().TextEmphasis})}});
}

Element UserCarousel::renderTile(std::size_t index) {
  if (index == 0) return make<AddFriendsTile>({.thumbnailSize = PICTURE});
  return make<UserTile>({.user = friends()[index - 1], .thumbnailSize = PICTURE, .onActivated = _openMenu});
}

void UserCarousel::openMenu(const Shared<User>& user, const Object& tile) {
  const auto place = std::find(friends().begin(), friends().end(), user) - friends().begin();
  PeopleListArguments arguments;
  arguments.user = user;
  arguments.positionIndex = static_cast<int>(place) + 1;
  arguments.onOpen = [this] {
    setState([this](UserCarouselState& now) { now = {.frozen = props.friends, .isFrozen = true}; });
  };
  arguments.onClose = [this] { setState([](UserCarouselState& now) { now = {}; }); };
  arguments.anchorSpaceSize = tile.get(SizeOnScreen);
  arguments.anchorSpacePosition = tile.get(PositionOnScreen);
  dispatch(actions::SetCentralOverlay{OverlayType::PeopleList, share(std::move(arguments))});
}

}  // namespace app
