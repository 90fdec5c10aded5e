#include "chat/hub/ConversationHub.h"

#include "chat/elements/ResponseIndicator.h"
#include "chat/elements/TitledScreen.h"
#include "chat/hub/ConversationEntry.h"
#include "chat/hub/ConversationList.h"
#include "chat/hub/ConversationSearchBox.h"
#include "chat/hub/HubNotices.h"
#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "chat/sync/thunks.h"
#include "common/analytics/appStageLoaded.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/events/NotificationType.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/time/followDays.h"
#include "common/users/friends.h"
#include "common/users/slices.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration HUB{Intent::ConversationHub,
                             [](const Route&, bool isOnTop) { return make<ConversationHub>({.isOnTop = isOnTop}); }};

}  // namespace

void ConversationHub::mapState(const kelta::State& store, Props& props) {
  props.isOpening = store[slices::OpeningConversation];
  props.isChatEnabled = store[slices::ChatSettings].chatEnabled;
  props.hasConversations = !store[slices::Conversations].empty();
  const RetrievalStatus ofFriends = friendsStatus(store);
  props.mayHaveFriends = store[slices::FriendCount] > 0 || ofFriends == RetrievalStatus::Failed;
  if (!store[slices::AppLoaded]) {
    props.status = thunks::FetchChatData.GetFetchingStatus(store);
  } else {  // until somebody has written, the friends are the list
    const bool lacksFriends = !props.hasConversations && ofFriends != RetrievalStatus::NotStarted;
    props.status = lacksFriends ? ofFriends : RetrievalStatus::Done;
  }
  props.formFactor = store[slices::FormFactor];
  if (props.formFactor == FormFactor::WIDE) props.openConversation = activeConversationId(store);
}

void ConversationHub::init() {
  listen(engine::current().input().back, [this] {
    if (_page) closeSearch();
  });
}

void ConversationHub::didMount() {
  const ::Route pages = currentRoute(service<kelta::Store>().state());
  analytics::appStageLoaded(service<Analytics>().EventStream, std::string(toText(pages->front().name)), "chatRender");
  if (props.isOnTop && props.status != RetrievalStatus::Done) (void)load();
  followDays(*this);
}

void ConversationHub::didUpdate(const Props& previous, const ConversationHubState&) {
  const bool isNewlySeen = props.isOnTop && !previous.isOnTop,
             isTurnedOn = props.isChatEnabled && !previous.isChatEnabled;
  if (isTurnedOn || (isNewlySeen && props.status != RetrievalStatus::Done)) (void)load();
  const bool isSearching = state.isSearching && props.isOnTop;
  if (isSearching && !_page) _page.emplace(service<kelta::Store>());
  if (!isSearching) _page.reset();
}

Promise<Done> ConversationHub::load() const { return thunks::FetchChatData(service<Session>()); }

// On a tablet it takes the place of the one that is open.
void ConversationHub::open(const Conversation& conversation) {
  closeSearch();
  if (conversation.serverState == ServerState::NONE) {  // a friend to whom nobody has written yet
    const UserId friendId = getOtherParticipant(service<kelta::Store>().state(), conversation.participants);
    return void(thunks::OpenConversationWith(service<Session>(), friendId));
  }
  dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = conversation.id}, Intent::ConversationHub});
}

Element ConversationHub::render() {
  const auto search = [this](const std::string& words) { setState(&ConversationHubState::searchText, words); };
  // What lies above says so itself, like a list that loads; and whoever reads another one no longer waits.
  const bool isWaiting = props.isOpening && props.isOnTop && props.isChatEnabled && props.openConversation.empty() &&
                         props.status != RetrievalStatus::Fetching;
  return make<TitledScreen>(
      {.title = text("CommonUI.Features.Label.Chat"),
       .hasBackButton = false,
       .leading = renderLeading(),
       .buttons = renderButtons(),
       .bar = state.isSearching ? ConversationSearchBox(search, [this] { closeSearch(); }) : nothing,
       .content =
           Frame({Size = WHOLE}, {{"Content", renderContent()}, {"Busy", isWaiting ? WaitingSign() : nothing}})});
}

// The way to what is discussed in groups, or to Home where the app has no other.
Element ConversationHub::renderLeading() {
  if (!flags::UniChatHeaderEnableHomeButton()) return nothing;
  if (policy().getChatHeaderHomeButton() && flags::ChinaLicensingApp()) {
    return HeaderButton(policy().getHomeIcon(),
                        [this] { dispatch(thunks::NavigateToRoute, makeRoute({{.name = AppPage::Home}})); });
  }
  if (!flags::EnableUniChatDiscussions()) return nothing;
  return HeaderButton("kvrasset://textures/ui/UniChat/icons/ic-chat-large.png",
                      [this] { dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::Discussions}); });
}

Children ConversationHub::renderButtons() {
  const bool canSearch = props.isChatEnabled && policy().getChatHeaderSearch(),
             canCreate = props.isChatEnabled && props.mayHaveFriends && policy().getChatHeaderCreateChatGroup();
  const auto button = [](bool isShown, const char* icon, std::function<void()> press) {
    return isShown ? HeaderButton(icon, std::move(press)) : nothing;
  };
  return {{"SearchConversations", button(canSearch, "kvrasset://textures/ui/UniChatV2/common_search.png",
                                         [this] { setState(&ConversationHubState::isSearching, true); })},
          {"CreateChat", button(canCreate, "kvrasset://textures/ui/UniChatV2/actions_editing_compose.png",
                                [this] { dispatch(actions::SetRoute{Intent::CreateChat}); })},
          {"Notification",
           button(policy().getChatHeaderNotifications(), "kvrasset://textures/ui/UniChatV2/actions_notificationOn.png",
                  [] { broadcast(NotificationType::VIEW_NOTIFICATIONS); })}};
}

Element ConversationHub::renderContent() {
  if (!props.isChatEnabled) return ChatDisabledIndicator();
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                             .renderOnLoaded = [this] { return renderList(); },
                                             .renderOnLoading = ChatLoadingIndicator,
                                             .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                             .onRetry = [this] { return load(); },
                                             .stateMappingStyle = widgets::StateMappingStyle::AllowReloadAfterLoaded,
                                             .debugName = "ConversationHub"});
}

Element ConversationHub::renderList() {
  if (!props.hasConversations) return NoFriendsIndicator();
  const auto row = [this, today = startOfDay()](const Shared<Conversation>& conversation) {
    return make<ConversationEntry>({.conversation = conversation,
                                    .isOpen = conversation->id == props.openConversation,
                                    .today = today,
                                    .onActivated = _open});
  };
  return make<ConversationList>(
      {.searchText = state.searchText, .renderRow = row, .rowHeight = ConversationEntry::HEIGHT});
}

}  // namespace chat
