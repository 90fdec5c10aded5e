#include "chat/groups/EditChatGroup.h"

#include "chat/elements/ResponseIndicator.h"
#include "chat/elements/TitledScreen.h"
#include "chat/groups/FriendPicker.h"
#include "chat/groups/limits.h"
#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration EDIT_CHAT_GROUP{
    Intent::EditChatGroup,
    [](const Route& route, bool) { return make<EditChatGroup>({.conversationId = route.parameters.conversationId}); }};

}  // namespace

void EditChatGroup::mapState(const kelta::State& store, Props& props) {
  props.conversation = store[slices::Conversations].get(props.conversationId);
}

void EditChatGroup::init() {
  if (props.conversation) _members = props.conversation->participants;
}

Promise<Done> EditChatGroup::add() {
  const Shared<Conversation> conversation = props.conversation;
  if (state.isAdding || !conversation) co_return Done{};
  engine::current().input().release();
  setState(&EditChatGroupState::isAdding, true);
  try {
    if (conversation->isOneToOne()) {
      std::vector<UserId> people = state.chosen;
      people.push_back(getOtherParticipant(service<kelta::Store>().state(), conversation->participants));
      co_return co_await thunks::StartConversation(service<Session>(),
                                                   {.title = "", .participants = std::move(people)});
    }
    co_await thunks::AddUsersToConversation(service<Session>(), conversation->id, state.chosen);
  } catch (const Failure&) {
    if (!conversation->isOneToOne()) dispatch(actions::ShowToast{networkError()});
    // Nobody shall write to the old chat of two and think it the new group.
    if (conversation->isOneToOne() || flags::isVuxelChatDetailsEnabled()) {  // one can try again
      setState(&EditChatGroupState::isAdding, false);
      co_return Done{};
    }  // else the conversation shows its members as they were
  }
  dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = conversation->id}, Intent::ConversationHub});
  co_return Done{};
}

Element EditChatGroup::render() {
  const std::size_t full = maxCountToJoin() + 1;
  const Element picker = make<FriendPicker>(
      {.chosen = state.chosen,
       .maxCount = full - std::min(_members.size(), full),
       .groupLimit = maxCountToJoin(),
       .leftOut = _members,
       .onChosen = [this](std::vector<UserId> chosen) { setState(&EditChatGroupState::chosen, std::move(chosen)); }});
  const bool canAdd = !state.chosen.empty() && !state.isAdding;
  return make<TitledScreen>(
      {.title = text("Feature.Chat.Label.AddFriends"),
       .buttons = {{"Add", HeaderTextButton(text("Feature.Chat.Action.Add"), canAdd, [this] { run(add()); })}},
       .content =
           Frame({Size = WHOLE}, {{"Friends", picker}, {"Busy", state.isAdding ? ResponseIndicator() : nothing}}),
       .background = theme().BackgroundDefault});
}

}  // namespace chat
