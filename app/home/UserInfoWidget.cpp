#include "app/home/UserInfoWidget.h"

#include "common/style/AppStyleProvider.h"
#include "widgets/people/FriendIcon.h"

namespace app {

using namespace vuxel;

namespace {

const char* badgeOf(std::optional<int> membership) {
  constexpr const char* BADGES[] = {"", "UniApp/icons/status_PG", "UniApp/icons/status_TPG", "UniApp/icons/status_OPG",
                                    "UniApp/icons/status_premium"};
  const int level = membership.value_or(0);
  return level > 0 && level < 5 ? BADGES[level] : "";
}

}  // namespace

Element UserInfoWidget::render() {
  if (!props.localUserModel) return nothing;
  constexpr double PICTURE = 36, BADGE = 24;
  const User& user = *props.localUserModel;
  const char* const badge = badgeOf(user.membership);
  const Element name = TextButton({textLook(font().Header1, theme().TextEmphasis), Text = user.name, LayoutOrder = 3,
                                   FitContent = Axis::XY, Activated = [this] { props.onActivated(); }});
  return Row(
      {Size = {WHOLE, PICTURE}, LayoutOrder = props.layoutOrder, Gap = 12, VerticalAlignment = Align::Center},
      {{"Picture", make<widgets::FriendIcon>({.user = props.localUserModel,
                                              .itemSize = PICTURE,
                                              .maskColor = theme().BackgroundDefault,
                                              .attributes = {LayoutOrder = 1}})},
       {"Badge", *badge ? ImageLabel({Size = BADGE, LayoutOrder = 2, Image = badge, ImageColor = theme().TextEmphasis})
                        : nothing},
       {"Name", name}});
}

}  // namespace app
