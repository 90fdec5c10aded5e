#include "app/home/HomeHeaderUserInfo.h"

#include "app/friends/Headshot.h"
#include "app/home/MembershipBadge.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/UserPictures.h"

namespace app {

using namespace vuxel;

void HomeHeaderUserInfo::openProfile() const {
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ViewUserProfile, .detail = props.localUserModel->id});
}

Element HomeHeaderUserInfo::render() {
  constexpr double LETTERS = 38, PICTURE = 150;
  const User& user = *props.localUserModel;
  const auto press = [this] { openProfile(); };
  const Element badge = MembershipBadge(user);
  const Element name = TextButton({textLook(font().Header1, theme().TextEmphasis), TextSize = LETTERS, Text = user.name,
                                   Size = 0, FitContent = Axis::XY, Activated = press});
  const Attributes row = {Size = {WHOLE, 0}, FitContent = Axis::Y, VerticalAlignment = Align::Center,
                          Padding = {props.sidePadding, props.sectionPadding, 0, props.sectionPadding}};
  if (props.formFactor == FormFactor::COMPACT) return Row({row, Gap = 12}, {{"Badge", badge}, {"Name", name}});
  const Element picture = ImageButton({Size = PICTURE, Activated = press},
                                      {{"Face", Headshot(user, PICTURE, Constants::AVATAR_PLACEHOLDER_IMAGE)}});
  return Row({row, Gap = 24},
             {{"UserAvatar", picture},
              {"Person", Column({Size = 0, FitContent = Axis::XY, Gap = 20}, {{"Name", name}, {"Badge", badge}})}});
}

}  // namespace app
