#include "chat/elements/PersonEntry.h"

#include "chat/elements/ListEntry.h"
#include "chat/elements/NameLabel.h"
#include "chat/elements/TextSizes.h"
#include "chat/records/display.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/people/FriendIcon.h"

namespace chat {

using namespace vuxel;

void PersonEntry::mapState(const kelta::State& store, Props& props) {
  props.alias = getDisplayAlias(store, props.user->id);
}

Element PersonEntry::render() {
  constexpr double MARGIN = 12, FACE = 36, ICON = 20, ICON_CELL = 64;
  const double right = props.icon.empty() ? MARGIN : ICON_CELL;
  const User& user = *props.user;
  const Color& ground = theme().BackgroundUIDefault;
  const Element words = Column(
      {Position = {LEFT, 0}, Size = {WHOLE - (LEFT + right), WHOLE}, FitContent = Axis::None,
       VerticalAlignment = Align::Center},
      {{"Name", make<NameLabel>({.name = user.name, .alias = props.alias, .attributes = {Size = {WHOLE, 25}}})},
       {"Presence",
        TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault), Size = {WHOLE, 20},
                   Text = user.presence ? userPresenceToText(localization(), user) : std::string(),
                   TextXAlignment = Align::Start, TextEllipsis = true})}});
  const Element icon = ImageLabel({Size = ICON, At = {WHOLE - (ICON_CELL - ICON) / 2, HALF}, Image = props.icon});
  const Element line =
      Frame({Position = {LEFT, WHOLE - 1}, Size = {WHOLE - LEFT, 1}, BackgroundColor = theme().Divider});
  return make<ListEntry>({.height = HEIGHT,
                          .background = ground,
                          .onActivated = [this] { props.onActivated(props.user->id); },
                          .children = {{"Face", make<widgets::FriendIcon>({.user = props.user,
                                                                           .itemSize = FACE,
                                                                           .dotSize = 12,
                                                                           .maskColor = ground,
                                                                           .attributes = {At = {MARGIN, HALF}}})},
                                       {"Words", words},
                                       {"Icon", props.icon.empty() ? nothing : icon},
                                       {"Divider", line}}});
}

}  // namespace chat
