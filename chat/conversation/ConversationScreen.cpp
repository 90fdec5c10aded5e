#include "chat/conversation/ConversationScreen.h"

#include "chat/conversation/ChatInputBar.h"
#include "chat/conversation/Icebreaker.h"
#include "chat/conversation/MessageList.h"
#include "chat/conversation/drafts.h"
#include "chat/elements/BesideTyping.h"
#include "chat/elements/TitledScreen.h"
#include "chat/playing_together/GameDrawer.h"
#include "chat/playing_together/GamesButton.h"
#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingIndicator.h"
#include "widgets/loading/RetryButton.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration CONVERSATION{
    Intent::Conversation, [](const Route& route, bool isOnTop) {
      return make<ConversationScreen>({.conversationId = route.parameters.conversationId, .isOnTop = isOnTop});
    }};

std::string toSend(const std::string& text) { return text == "/shrug" ? R"(¯\_(ツ)_/¯)" : text; }

}  // namespace

void ConversationScreen::mapState(const kelta::State& store, Props& props) {
  props.conversation = store[slices::Conversations].get(props.conversationId);
  props.olderMessages = thunks::GetOlderMessages.GetFetchingStatus(store, props.conversationId);
}

void ConversationScreen::init() { _draft = service<kelta::Store>().state()[slices::Drafts].get(props.conversationId); }

void ConversationScreen::didUpdate(const Props& previous, const ConversationScreenState&) {
  if (previous.isOnTop && !props.isOnTop) endTyping();
  follow();
}

void ConversationScreen::follow() {
  if (!props.conversation && props.isOnTop) {  // the user is no longer in it
    dispatch(actions::SetRoute{.popToIntent = Intent::ConversationHub});
  }
  markRead();
}

void ConversationScreen::markRead() const {
  const bool isSeen = props.isOnTop || !flags::UniChatOnlyMarkUnreadWhenChatIsFocused();
  if (isSeen && _isAtEnd) thunks::MarkConversationAsRead(service<Session>(), props.conversationId);
}

void ConversationScreen::loadOlder() const { (void)thunks::GetOlderMessages(service<Session>(), props.conversationId); }

void ConversationScreen::send(const std::string& text) const {
  (void)thunks::SendMessage(service<Session>(), props.conversationId, toSend(text), std::vector<std::string>());
}

void ConversationScreen::breakIce(const std::string& greeting) const {
  (void)thunks::SendMessage(service<Session>(), props.conversationId, greeting, std::vector<std::string>{"icebreaker"});
  service<Analytics>().EventStream.setKVREventStream(
      "uniChat", "sendIcebreaker",
      {{"uid", service<kelta::Store>().state()[slices::LocalUserId]}, {"cid", props.conversationId}});
}

void ConversationScreen::tellTyping() {
  constexpr double POST_TYPING_STATUS_INTERVAL = 3;
  const double now = engine::now();
  if (_lastTyping >= 0 && now - _lastTyping <= POST_TYPING_STATUS_INTERVAL) return;
  _lastTyping = now;
  (void)thunks::PostTypingStatus(service<Session>(), props.conversationId, true);
}

void ConversationScreen::browseGames() const {
  if (!flags::isShareGameEventConsolidationEnabled()) {
    service<Analytics>().EventStream.setKVREventStream(
        "touch", "chooseGameToShare",
        {{"uid", service<kelta::Store>().state()[slices::LocalUserId]}, {"cid", props.conversationId}});
  }
  endTyping();
  dispatch(actions::SetRoute{Intent::BrowseGames, {.conversationId = props.conversationId}});
}

void ConversationScreen::endTyping() const {
  engine::InputService& input = engine::current().input();
  if (const ObjectRef box = input.focusedBox(); box && _screen && box->isInside(*_screen)) input.release();
}

void ConversationScreen::keepDraft(const std::string& text) const {
  const bool isKnown = service<kelta::Store>().state()[slices::Conversations].contains(props.conversationId);
  if (isKnown) dispatch(actions::SetDraft{props.conversationId, text});  // and not after a log-out
}

Element ConversationScreen::render() {
  if (!props.conversation) return make<TitledScreen>({});
  const bool hasBackButton = context<DialogType>() != DialogType::Right;
  const auto leave = [this, hasBackButton](Direction direction, int touches) {
    if (hasBackButton && direction == Direction::Right && touches == 1 &&
        flags::UniChatSwipeToGoBackFromConversation369()) {
      dispatch(actions::PopRoute{});
    }
  };
  const Element drawer =
      make<GameDrawer>({.conversationId = props.conversationId,
                        .isOnTop = props.isOnTop,
                        .isOpen = state.showsGames,
                        .onTurned = [this](bool isOpen) { setState(&ConversationScreenState::showsGames, isOpen); }});
  const Element screen = make<TitledScreen>(
      {.title = getConversationDisplayTitle(*props.conversation),
       .isGroup = !props.conversation->isOneToOne(),
       .hasBackButton = hasBackButton,
       .buttons = renderButtons(),
       .drawer = policy().getChatPlayTogether() ? drawer : nothing,
       .content = Frame({Size = WHOLE}, {{"Messages", renderMessages()}, {"Below", renderBelow()}})});
  return Frame({Ref = _screen, Size = WHOLE, Swiped = leave}, {{"Screen", screen}});
}

Children ConversationScreen::renderButtons() {
  const bool hasDetails = policy().getChatConversationHeaderGroupDetails() && screenFor(Intent::GroupDetail);
  const auto showDetails = [this] {
    dispatch(actions::SetRoute{Intent::GroupDetail, {.conversationId = props.conversationId}});
  };
  const Element games =
      make<GamesButton>({.conversation = props.conversation, .isOpen = state.showsGames, .onActivated = [this] {
                           setState(&ConversationScreenState::showsGames, !state.showsGames);
                         }});
  return {{"Games", policy().getChatPlayTogether() ? games : nothing},
          {"GroupDetails", hasDetails ? InfoButton(showDetails) : nothing}};
}

Element ConversationScreen::renderMessages() {
  constexpr double HISTORY = 50;
  const bool isEmpty = props.conversation->messages.empty() && props.conversation->sendingMessages.empty();
  const bool isFetching = props.olderMessages == RetrievalStatus::Fetching;
  const bool hasFailed = props.olderMessages == RetrievalStatus::Failed;
  const auto retry = [this] { return thunks::GetOlderMessages(service<Session>(), props.conversationId); };
  Element history;
  if (!isEmpty && (isFetching || hasFailed)) {
    const Element more = isFetching ? make<widgets::LoadingIndicator>({.attributes = {At = HALF}})
                                    : make<widgets::RetryButton>({.onRetry = retry, .attributes = {At = HALF}});
    history = Frame({Size = {WHOLE, HISTORY}}, {{"More", more}});
  }
  const Element list = make<MessageList>({.conversation = props.conversation,
                                          .isOnTop = props.isOnTop,
                                          .loadOlder = _loadOlder,
                                          .onMoved = _onMoved,
                                          .history = history});
  const auto rest = [](double height) { return Length2(WHOLE, WHOLE - height); };
  return make<BesideTyping>(
      {.attributes = {Size = _below.map(rest)},
       .children = {
           {"List", list},
           {"Loading", isEmpty && isFetching ? make<widgets::LoadingIndicator>({.attributes = {At = HALF}}) : nothing},
           {"Failed", isEmpty && hasFailed ? widgets::EmptyStatePage(retry) : nothing}}});
}

Element ConversationScreen::renderBelow() {
  const Conversation& conversation = *props.conversation;
  const bool isNew = conversation.messages.empty() && conversation.sendingMessages.empty() &&
                     (conversation.fetchedOldestMessage || props.olderMessages == RetrievalStatus::Done);
  const bool hasGames = policy().getChatShareGameToChatFromChat() && screenFor(Intent::BrowseGames);
  Callback<void()> browse;
  if (hasGames) browse = [this] { browseGames(); };
  const Element greeting = make<Icebreaker>({.onSend = [this](const std::string& text) { breakIce(text); }});
  const auto keep = [this](const std::string& text) { keepDraft(text); };
  const Element bar = make<ChatInputBar>({.draft = _draft,
                                          .isOnTop = props.isOnTop,
                                          .onLeft = keep,
                                          .onSend = [this](const std::string& text) { send(text); },
                                          .onTyping = [this] { tellTyping(); },
                                          .onGames = browse});
  return Column({At = {0, WHOLE}, changed(SizeOnScreen) = [this](Object& box) { _below.set(box.get(SizeOnScreen).y); }},
                {{"Icebreaker", isNew ? greeting : nothing}, {"ChatInputBar", bar}});
}

}  // namespace chat
