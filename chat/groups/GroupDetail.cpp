#include "chat/groups/GroupDetail.h"

#include "chat/elements/ListEntry.h"
#include "chat/elements/ListSection.h"
#include "chat/elements/PersonEntry.h"
#include "chat/elements/ResponseIndicator.h"
#include "chat/elements/TextSizes.h"
#include "chat/elements/TitledScreen.h"
#include "chat/groups/limits.h"
#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration GROUP_DETAIL{Intent::GroupDetail, [](const Route& route, bool) {
                                        return make<GroupDetail>({.conversationId = route.parameters.conversationId});
                                      }};

constexpr std::size_t FIRST_MEMBERS = 3;

struct Action {
  std::string icon, label;
  std::string value = {};      // beside the label, or below it where there is no room for both
  bool isAmongPeople = false;  // and looks like them: its sign is as large as a face, its line begins at the names
};

Element actionEntry(const Action& action, const Binding<double>& rowWidth, Callback<void()> onActivated) {
  constexpr double HEIGHT = 48, LEFT = PersonEntry::LEFT, MARGIN = 12, EDGE = 4;
  const Attributes look = fittingLook(sized(ChatText::Body, font().Body), theme().TextEmphasis);
  const auto widthOf = [&](const std::string& words) {
    return TextUtility::GetTextWidth(words, *look.get(Font), *look.get(TextSize)) + 1;
  };
  const double beside = LEFT + widthOf(action.label) + MARGIN, wanted = beside + widthOf(action.value) + MARGIN;
  const auto below = [=, hasValue = !action.value.empty()](double row) { return hasValue && row < wanted; };
  const auto line = [=](double row) { return Length2(WHOLE - (LEFT + MARGIN), below(row) ? HALF - EDGE : WHOLE); };
  const Element title =
      TextLabel({look, Text = action.label, Size = rowWidth.map(line),
                 Position = rowWidth.map([=](double row) { return Length2(LEFT, below(row) ? EDGE : 0); }),
                 TextXAlignment = Align::Start});
  const Element note = TextLabel(
      {look, TextColor = theme().TextMuted, Text = action.value, TextXAlignment = Align::Start,
       Position = rowWidth.map([=](double row) { return below(row) ? Length2(LEFT, HALF) : Length2(beside, 0); }),
       Size = rowWidth.map([=](double row) {
         return below(row) ? Length2(WHOLE - (LEFT + MARGIN), HALF - EDGE) : Length2(WHOLE - (beside + MARGIN), WHOLE);
       })});
  const Element sign = ImageLabel({Size = action.isAmongPeople ? 36 : 24, Position = {LEFT / 2, HALF},
                                   AnchorPoint = {0.5, 0.5}, Image = action.icon, ImageColor = theme().IconDefault});
  const Element divider =
      Frame({Size = {WHOLE - (action.isAmongPeople ? LEFT : 0), 1}, At = WHOLE, BackgroundColor = theme().Divider});
  return make<ListEntry>({.height = HEIGHT,
                          .background = theme().BackgroundUIDefault,
                          .onActivated = std::move(onActivated),
                          .children = {{"Icon", sign}, {"Label", title}, {"Value", note}, {"Divider", divider}}});
}

}  // namespace

void GroupDetail::mapState(const kelta::State& store, Props& props) {
  props.localUserId = store[slices::LocalUserId];
  props.conversation = store[slices::Conversations].get(props.conversationId);
  if (!props.conversation) return;
  props.members = knownUsers(store, props.conversation->participants);
  if (flags::isVuxelChatDetailsEnabled()) props.members = sortedByPresence(std::move(props.members));
}

void GroupDetail::ask(GenericDialogType dialog, const UserId& userId) {
  dispatch(actions::SetRoute{Intent::GenericDialog,
                             {.conversationId = props.conversationId, .dialog = dialog, .userId = userId}});
}

void GroupDetail::addFriends() {
  if (props.conversation->participants.size() > maxCountToJoin()) {
    dispatch(actions::ShowToast{tooManyPeople(maxCountToJoin())});
  } else {
    dispatch(actions::SetRoute{Intent::EditChatGroup, {.conversationId = props.conversationId}});
  }
}

Children GroupDetail::renderMembers() {
  const bool hasAll = flags::isVuxelChatDetailsEnabled() || state.showsAllMembers;
  const std::size_t count = props.conversation->participants.size();
  Children rows;
  for (const Shared<User>& user : props.members) {
    if (rows.size() == FIRST_MEMBERS && !hasAll) break;
    const bool isSelf = user->id == props.localUserId;
    rows.push_back(
        {user->id, make<PersonEntry>({.user = user,
                                      .icon = isSelf ? "" : "kvrasset://textures/ui/UniChat/icons/ic-more.png",
                                      .onActivated = _showOptions})});
  }
  if (count > FIRST_MEMBERS && !flags::isVuxelChatDetailsEnabled()) {
    const std::string label = state.showsAllMembers ? text("Feature.Chat.Label.SeeLess")
                                                    : text("Feature.Chat.Action.SeeMoreFriends",
                                                           {{"NUMBER_OF_FRIENDS", count - FIRST_MEMBERS}});
    const Element words = TextLabel({textLook(font().Header2, theme().TextEmphasis), Text = label, Size = WHOLE});
    const auto turn = [this] { setState(&GroupDetailState::showsAllMembers, !state.showsAllMembers); };
    rows.push_back({"SeeMore", make<ListEntry>({.height = 44,
                                                .background = theme().BackgroundUIDefault,
                                                .onActivated = turn,
                                                .children = {{"Label", words}}})});
  }
  return rows;
}

Element GroupDetail::render() {
  if (!props.conversation) return make<TitledScreen>({.title = text("Feature.Chat.Label.ChatDetails")});
  const Conversation& conversation = *props.conversation;
  const bool isGroup = !conversation.isOneToOne();
  const std::string name =
      conversation.isDefaultTitle ? text("Feature.Chat.Label.NotSet") : getConversationDisplayTitle(conversation);
  const Element rename = actionEntry({.icon = "kvrasset://textures/ui/UniChat/icons/ic-nametag.png",
                                      .label = text("Feature.Chat.Label.ChatGroupName"),
                                      .value = name},
                                     _width, [this] { ask(GenericDialogType::EditChatGroupNameDialog); });
  const Element add = actionEntry({.icon = "kvrasset://textures/ui/UniChat/icons/ic-add-friends.png",
                                   .label = text("Feature.Chat.Label.AddFriends"),
                                   .isAmongPeople = true},
                                  _width, [this] { addFriends(); });
  const Element leave = actionEntry(
      {.icon = "kvrasset://textures/ui/UniChat/icons/ic-leave.png", .label = text("Feature.Chat.Heading.LeaveGroup")},
      _width, [this] { ask(GenericDialogType::LeaveGroupDialog); });
  const Element rows = make<widgets::ScrollingFrameWithExternalScrollBar>(
      {.children = {{"General", isGroup ? ListSection(text("Feature.Chat.Label.General")) : nothing},
                    {"Name", isGroup ? rename : nothing},
                    {"MembersTitle", ListSection(text("Feature.Chat.Label.Members"))},
                    {"AddFriends", add},
                    {"Members", Column({}, renderMembers())},
                    {"Gap", isGroup ? ListSection() : nothing},
                    {"Leave", isGroup ? leave : nothing}}});
  const auto measure = [this](Object& box) { _width.set(box.get(SizeOnScreen).x); };
  return make<TitledScreen>(
      {.title = text("Feature.Chat.Label.ChatDetails"),
       .content = Frame({Size = WHOLE, changed(SizeOnScreen) = measure},
                        {{"Rows", rows}, {"Busy", conversation.isUserLeaving ? ResponseIndicator() : nothing}}),
       .background = theme().BackgroundDefault});
}

}  // namespace chat
