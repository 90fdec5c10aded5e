#include "app/friends/AddFriendsButton.h"

#include <algorithm>

#include "common/events/NotificationType.h"
#include "common/localization/LocalizationProvider.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "common/users/UserPictures.h"
#include "widgets/texts/IconText.h"

namespace app {

using namespace vuxel;

void AddFriendsButton::mapState(const kelta::State& store, Props& props) {
  props.screenWidth = store[slices::ScreenSize].x;
}

void AddFriendsButton::open() const {
  events::buttonClick(service<Analytics>().EventStream, "addUniversalFriends", "AddFriendsButton");
  broadcast(NotificationType::UNIVERSAL_FRIENDS, "");
}

Element AddFriendsButton::render() {
  if (props.hasNoFriend) return renderInvitation();
  const char* const icon = _pointer.isPressed() ? "kvrasset://textures/ui/UniApp/icons/ic-add-down.png"
                                                : "kvrasset://textures/ui/UniApp/icons/ic-add.png";
  return ImageButton(
      {_pointer.follow(), Size = {Constants::PeopleList::ADD_FRIENDS_FRAME_WIDTH, 132}, Activated = [this] { open(); }},
      {{"Icon", ImageLabel({Size = 32, At = HALF, Image = icon})},
       {"Separator", Frame({Size = {1, WHOLE}, At = WHOLE, BackgroundColor = theme().Divider})}});
}

Element AddFriendsButton::renderInvitation() {
  constexpr double MARGIN = 15;
  const Element tip = TextLabel({textLook(font().Body, theme().TextDefault), Size = {240, 0}, FitContent = Axis::Y,
                                 Text = text("Feature.Home.PeopleList.AddNearbyFriendTip"), TextWrap = true});
  const Element button = widgets::FitImageTextButton(
      {.text = text("Feature.Chat.Label.AddFriends"),
       .minWidth = 120,
       .maxWidth = std::max(props.screenWidth - 2 * MARGIN, 0.0),
       .textAttributes = {TextSize = 18, TextColor = Constants::Color::WHITE},
       .attributes = {Image = "kvrasset://textures/ui/UniApp/9-slice/gr-btn-blue-3px.png", SliceCenter = {3, 3, 4, 4},
                      PressTint = true, Activated = [this] { open(); }}});
  return ImageButton({Size = 0, FitContent = Axis::XY, Layout = Arrange::List, Gap = 12,
                      HorizontalAlignment = Align::Center, PressTint = false, Activated = [this] { open(); }},
                     {{"Icon", ImageLabel({Size = 48, Image = "kvrasset://textures/ui/UniApp/graphic/gr-add.png"})},
                      {"Tip", tip},
                      {"Button", button}});
}

}  // namespace app
