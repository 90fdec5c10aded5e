#include "app/home/UserInfoWidget.h"

#include "app/home/MembershipBadge.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/people/FriendIcon.h"

namespace app {

using namespace vuxel;

Element UserInfoWidget::render() {
  if (!props.localUserModel) return nothing;
  constexpr double PICTURE = 36, GAP = 12;
  const User& user = *props.localUserModel;
  const Element name =
      TextButton({textLook(font().Header1, theme().TextEmphasis), Text = user.name, Size = {0, PICTURE},
                  FitContent = Axis::X, Activated = [this] { props.onActivated(); }});
  return Row(
      {Size = {WHOLE, PICTURE}, Gap = GAP, VerticalAlignment = Align::Center},
      {{"Picture", make<widgets::FriendIcon>(
                       {.user = props.localUserModel, .itemSize = PICTURE, .maskColor = theme().BackgroundDefault})},
       {"Person",
        Row({Gap = 8, VerticalAlignment = Align::Center}, {{"Badge", MembershipBadge(user)}, {"Name", name}})}});
}

}  // namespace app
