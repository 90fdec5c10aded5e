#include "chat/elements/PersonEntry.h"

#include "chat/elements/ListEntry.h"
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
  constexpr double MARGIN = 12, FACE = 36, LEFT = 2 * MARGIN + FACE, ICON = 20, RIGHT = 2 * MARGIN + ICON;
  const User& user = *props.user;
  const std::string name = props.alias.empty() ? user.name : user.name + " " + props.alias;
  const Element words =
      Column({Position = {LEFT, 0}, Size = {WHOLE - (LEFT + RIGHT), WHOLE}, FitContent = Axis::None,
              VerticalAlignment = Align::Center},
             {{"Name", TextLabel({textLook(font().Body, theme().TextEmphasis), Text = name, Size = {WHOLE, 22},
                                  TextXAlignment = Align::Start, TextEllipsis = true})},
              {"Presence", TextLabel({textLook(font().CaptionBody, theme().TextDefault), Size = {WHOLE, 18},
                                      Text = user.presence ? userPresenceToText(localization(), user) : std::string(),
                                      TextXAlignment = Align::Start, TextEllipsis = true})}});
  const Element icon = ImageLabel({Size = ICON, At = {WHOLE - MARGIN, HALF}, Image = props.icon});
  const Element line =
      Frame({Position = {LEFT, WHOLE - 1}, Size = {WHOLE - LEFT, 1}, BackgroundColor = theme().Divider});
  return make<ListEntry>({.height = HEIGHT,
                          .onActivated = [this] { props.onActivated(props.user->id); },
                          .children = {{"Face", make<widgets::FriendIcon>({.user = props.user,
                                                                           .itemSize = FACE,
                                                                           .dotSize = 12,
                                                                           .maskColor = theme().BackgroundDefault,
                                                                           .attributes = {At = {MARGIN, HALF}}})},
                                       {"Words", words},
                                       {"Icon", props.icon.empty() ? nothing : icon},
                                       {"Divider", line}}});
}

}  // namespace chat
