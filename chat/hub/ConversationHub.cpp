#include "chat/hub/ConversationHub.h"

#include "chat/elements/TitledScreen.h"
#include "chat/hub/ConversationEntry.h"
#include "chat/hub/ConversationList.h"
#include "chat/hub/ConversationSearchBox.h"
#include "chat/hub/HubNotices.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "common/analytics/appStageLoaded.h"
#include "common/configuration/PolicyProvider.h"
#include "common/events/NotificationType.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/screen/slices.h"
#include "common/users/slices.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration HUB{Intent::ConversationHub, [](const Route&, bool) { return make<ConversationHub>({}); }};

}  // namespace

void ConversationHub::mapState(const kelta::State& store, Props& props) {
  props.isChatEnabled = store[slices::ChatSettings].chatEnabled;
  props.isLoaded = store[slices::AppLoaded];
  props.hasConversations = !store[slices::Conversations].empty();
  props.hasFriends = store[slices::FriendCount] > 0;
  props.formFactor = store[slices::FormFactor];
  if (props.formFactor == FormFactor::WIDE) props.openConversation = activeConversationId(store);
}

void ConversationHub::didMount() {
  const ::Route pages = currentRoute(service<kelta::Store>().state());
  analytics::appStageLoaded(service<Analytics>().EventStream, std::string(toText(pages->front().name)), "chatRender");
}

// On a tablet it takes the place of the one that is open.
void ConversationHub::open(const Conversation& conversation) {
  closeSearch();
  dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = conversation.id}, Intent::ConversationHub});
}

Element ConversationHub::render() {
  const auto search = [this](const std::string& words) { setState(&ConversationHubState::searchText, words); };
  return make<TitledScreen>(
      {.title = text("CommonUI.Features.Label.Chat"),
       .hasBackButton = false,
       .buttons = renderButtons(),
       .bar = state.isSearching ? ConversationSearchBox(search, [this] { closeSearch(); }) : nothing,
       .content = renderContent()});
}

Children ConversationHub::renderButtons() {
  const bool canCreate = props.hasFriends && policy().getChatHeaderCreateChatGroup() && screenFor(Intent::CreateChat);
  const auto button = [](bool isShown, const char* icon, std::function<void()> press) {
    return isShown ? HeaderButton(icon, std::move(press)) : nothing;
  };
  return {{"SearchConversations",
           button(policy().getChatHeaderSearch(), "kvrasset://textures/ui/UniChatV2/common_search.png",
                  [this] { setState(&ConversationHubState::isSearching, true); })},
          {"CreateChat", button(canCreate, "kvrasset://textures/ui/UniChatV2/actions_editing_compose.png",
                                [this] { dispatch(actions::SetRoute{Intent::CreateChat}); })},
          {"Notification",
           button(policy().getChatHeaderNotifications(), "kvrasset://textures/ui/UniChatV2/actions_notificationOn.png",
                  [] { broadcast(NotificationType::VIEW_NOTIFICATIONS); })}};
}

Element ConversationHub::renderContent() {
  if (!props.isChatEnabled) return ChatDisabledIndicator();
  if (!props.isLoaded) return ChatLoadingIndicator();
  if (!props.hasConversations) return NoFriendsIndicator();
  const auto row = [this](const Shared<Conversation>& conversation) {
    return make<ConversationEntry>(
        {.conversation = conversation, .isOpen = conversation->id == props.openConversation, .onActivated = _open});
  };
  return make<ConversationList>(
      {.searchText = state.searchText, .renderRow = row, .rowHeight = ConversationEntry::HEIGHT});
}

}  // namespace chat
