#include "chat/discussions/DiscussionSection.h"

#include "chat/elements/ListEntry.h"
#include "common/style/AppStyleProvider.h"
#include "packages/navigation/Navigation.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double HEAD = 80, ROW = 52, MARGIN = 12, ICON = 64;

}  // namespace

void DiscussionSection::mapState(const kelta::State& store, Props& props) {
  props.icon = store[slices::GroupIcons].get(props.discussion->groupId);
  props.channels = store[slices::Channels].get(props.discussion->id);
}

Element DiscussionSection::render() {
  const double full = ROW * static_cast<double>(props.channels.size());
  Children rows;
  for (const Channel& channel : props.channels) rows.push_back({channel.id, renderChannel(channel)});
  return Column({}, {{"Head", renderHead()},
                     {"Channels", Frame({Size = _height.to(state.isCollapsed ? 0 : full).map([](double height) {
                                           return Length2(WHOLE, height);
                                         }),
                                         ClipsDescendants = true},
                                        {{"Rows", Column({}, std::move(rows))}})}});
}

Element DiscussionSection::renderHead() {
  const Element icon =
      ImageLabel({Size = ICON, At = {MARGIN, HALF}, Image = props.icon, BackgroundColor = theme().Divider});
  const Element name = TextLabel({fittingLook(font().Header1, theme().TextEmphasis), Text = props.discussion->name,
                                  Position = {2 * MARGIN + ICON, 0}, Size = {WHOLE - (4 * MARGIN + ICON + 24), WHOLE},
                                  TextXAlignment = Align::Start});
  const Element arrow = ImageLabel({Size = 24, At = {WHOLE - MARGIN, HALF}, Image = "UniApp/icons/dropdown_arrowDown",
                                    Rotation = state.isCollapsed ? 0 : 180, ImageColor = theme().IconDefault});
  const auto turn = [this] { setState(&DiscussionSectionState::isCollapsed, !state.isCollapsed); };
  return make<ListEntry>(
      {.height = HEAD,
       .background = theme().BackgroundUIDefault,
       .onActivated = props.channels.empty() ? Callback<void()>() : Callback<void()>(turn),
       .children = {{"Icon", icon}, {"Name", name}, {"Arrow", props.channels.empty() ? nothing : arrow}}});
}

Element DiscussionSection::renderChannel(const Channel& channel) {
  const Element title =
      TextLabel({textLook(font().Body, theme().TextEmphasis), Text = "#" + channel.title, Position = {2 * MARGIN, 0},
                 Size = {WHOLE - 3 * MARGIN, WHOLE}, TextXAlignment = Align::Start, TextEllipsis = true});
  const Element line = Frame({Size = {WHOLE - 2 * MARGIN, 1}, At = WHOLE, BackgroundColor = theme().Divider});
  const auto open = [this, id = channel.id] { context<navigation::Navigation>().push("Channel", {{"channelId", id}}); };
  return make<ListEntry>({.height = ROW, .onActivated = open, .children = {{"Title", title}, {"Divider", line}}});
}

}  // namespace chat
