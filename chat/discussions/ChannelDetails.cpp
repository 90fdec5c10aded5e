#include "chat/discussions/ChannelDetails.h"

#include "chat/discussions/thunks.h"
#include "chat/elements/ListEntry.h"
#include "chat/elements/TitledScreen.h"
#include "chat/records/display.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "packages/navigation/Navigation.h"
#include "widgets/people/UserIconList.h"

namespace chat {

using namespace vuxel;

void ChannelDetails::mapState(const kelta::State& store, Props& props) {
  props.place = findChannel(store, props.channelId);
  if (!props.place) return;
  for (const Role& role : store[slices::GroupRoles].get(props.place->discussion->groupId)) {
    const std::vector<UserId> ids = store[slices::RoleMembers].get(role.id);
    const std::vector<Shared<User>> known = knownUsers(store, ids);
    props.members.insert(props.members.end(), known.begin(), known.end());
    props.strangerCount += ids.size() - known.size();
  }
}

void ChannelDetails::didMount() {
  if (props.place) (void)thunks::FetchGroupMembers(service<Session>(), props.place->discussion->groupId);
}

Element ChannelDetails::render() {
  constexpr double MARGIN = 12, FACES = 36, WIDTH = 300;
  const auto leave = [this] { context<navigation::Navigation>().goBack(); };
  if (!props.place) return make<TitledScreen>({.onBack = leave});
  const auto line = [](const auto& look, const Color& color, const std::string& words, double height) {
    return TextLabel({textLook(look, color), Text = words, Size = {WHOLE, height}, TextXAlignment = Align::Start,
                      TextEllipsis = true});
  };
  const Element name =
      Column({Padding = {MARGIN, 20}, Gap = 4},
             {{"Channel", line(font().Title, theme().TextEmphasis, "#" + props.place->channel.title, 28)},
              {"Group", line(font().Body, theme().TextDefault, props.place->discussion->name, 22)}});
  const auto showMembers = [this] {
    context<navigation::Navigation>().push("Members", {{"groupId", props.place->discussion->groupId}});
  };
  const Element title = line(font().Header2, theme().TextEmphasis, text("Feature.UniDiscussions.ChannelMembers"), 24);
  const Element members = make<ListEntry>(
      {.height = 96,
       .background = theme().BackgroundUIDefault,
       .onActivated = showMembers,
       .children = {{"Title", Frame({Size = {WHOLE, 24}, Position = {MARGIN, MARGIN}}, {{"Text", title}})},
                    {"Faces", widgets::UserIconList(
                                  {.width = WIDTH,
                                   .height = FACES,
                                   .users = props.members,
                                   .otherCount = props.strangerCount,
                                   .maskColor = theme().BackgroundUIDefault,
                                   .attributes = {Position = {MARGIN, 48}, HorizontalAlignment = Align::Start}})}}});
  return make<TitledScreen>({.title = text("Feature.UniDiscussions.ChannelDetails"),
                             .onBack = leave,
                             .content = Column({}, {{"Name", name}, {"Members", members}}),
                             .background = theme().BackgroundDefault});
}

}  // namespace chat
