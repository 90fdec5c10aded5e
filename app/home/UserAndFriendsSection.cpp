#include "app/home/UserAndFriendsSection.h"

#include <algorithm>

#include "app/friends/UserCarousel.h"
#include "app/home/HomeUserAvatarViewportFrame.h"
#include "app/home/MembershipBadge.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double WIDTH = 192, FIGURE = 168, GAP = 12, NAME = 22, BESIDE = 24;
}

void UserAndFriendsSection::openEditor() const {
  events::buttonClick(service<Analytics>().EventStream, "HomePage", "AvatarViewport");
  dispatch(thunks::NavigateToRoute, makeRoute({{.name = AppPage::AvatarEditor}}));
}

Element UserAndFriendsSection::render() {
  const Element friends = Frame({Position = {WIDTH + BESIDE, 0}, Size = {WHOLE - (WIDTH + BESIDE), WHOLE},
                                 ClipsDescendants = true, Layout = Arrange::List, VerticalAlignment = Align::Center},
                                {{"Friends", make<UserCarousel>({.margin = 0})}});
  const double badge = props.localUserModel ? sizeOfMembershipBadge(*props.localUserModel) : 0;
  return Frame({Size = {WHOLE, FIGURE + GAP + std::max(badge, NAME)}, Padding = {props.margin, 0, 0, 0}},
               {{"User", props.localUserModel ? renderUser() : nothing}, {"FriendsSection", friends}});
}

Element UserAndFriendsSection::renderUser() {
  const User& user = *props.localUserModel;
  const auto swiped = [this](Direction direction, int) {
    events::touchSwipe(service<Analytics>().EventStream, "HomePage", "AvatarViewport", direction);
  };
  const Element figure =
      ImageButton({Size = {WHOLE, FIGURE}, PressTint = false, Activated = [this] { openEditor(); }, Swiped = swiped},
                  {{"Figure", make<HomeUserAvatarViewportFrame>({})}});
  const double badge = sizeOfMembershipBadge(user), room = WIDTH - (badge > 0 ? badge + 8 : 0);
  const Element name = TextButton({textLook(font().CaptionHeader, theme().TextEmphasis), TextSize = 16,
                                   Text = user.name, Size = {0, NAME}, FitContent = Axis::X, MaxSize = {room, NAME},
                                   TextEllipsis = true, Activated = [this] { props.onActivated(); }});
  return Column({Size = {WIDTH, WHOLE}, Gap = GAP, HorizontalAlignment = Align::Center},
                {{"Avatar", figure},
                 {"Person", Row({Size = {0, std::max(badge, NAME)}, FitContent = Axis::X, Gap = 8,
                                 VerticalAlignment = Align::Center},
                                {{"Badge", MembershipBadge(user)}, {"Name", name}})}});
}

}  // namespace app
