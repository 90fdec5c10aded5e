#include "app/home/UserInfoWidget.h"

#include <algorithm>

#include "app/friends/Headshot.h"
#include "app/home/MembershipBadge.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/UserPictures.h"

namespace app {

using namespace vuxel;

Element UserInfoWidget::render() {
  constexpr double PICTURE = 36, GAP = 12, BADGE_GAP = 4;
  const User& user = *props.localUserModel;
  const double badge = sizeOfMembershipBadge(user), beside = PICTURE + GAP + (badge > 0 ? badge + BADGE_GAP : 0);
  const auto room = _width.map([beside](double width) { return Vector2{std::max(width - beside, 0.0), PICTURE}; });
  const Element name = TextButton({textLook(font().Header1, theme().TextEmphasis), Text = user.name,
                                   Size = {0, PICTURE}, FitContent = Axis::X, MaxSize = room, TextEllipsis = true,
                                   TextXAlignment = Align::Start, Activated = [this] { props.onActivated(); }});
  const auto measure = [this](Object& widget) { _width.set(widget.get(SizeOnScreen).x); };
  return Row({changed(SizeOnScreen) = measure, Size = {WHOLE, PICTURE}, Gap = GAP, VerticalAlignment = Align::Center},
             {{"Picture", Headshot(user, PICTURE, Constants::AVATAR_PLACEHOLDER_IMAGE)},
              {"Person", Row({Gap = BADGE_GAP, VerticalAlignment = Align::Center},
                             {{"Badge", MembershipBadge(user)}, {"Name", name}})}});
}

}  // namespace app
