#include "chat/records/slices.h"
#include "common/configuration/Features.h"

#include <algorithm>

#include "chat/records/actions.h"
#include "packages/kelta/handlers.h"
#include "packages/loggard/Logging.h"

using kelta::put;

namespace chat {
namespace {

Location startOfLocation() { return {{share(Route())}}; }

Location route(const Location& location, const actions::SetRoute& action) {
  std::vector<Shared<Route>> history = location.history;
  if (action.popToIntent) {
    const auto isIt = [&](const Shared<Route>& route) { return route->intent == *action.popToIntent; };
    const auto found = std::find_if(history.rbegin(), history.rend(), isIt);
    if (found == history.rend()) {
      Logging::warn("Could not pop to unavailable intent: " + std::string(toText(*action.popToIntent)));
    } else {
      history.erase(found.base(), history.end());
    }
  }
  if (!action.intent) return {std::move(history)};
  Route next{*action.intent, action.parameters};
  if (history.empty() || *history.back() != next) history.push_back(share(std::move(next)));  // a double tap
  return {std::move(history)};
}

Location popRoute(Location location, const actions::PopRoute&) {
  if (location.history.size() > 1) location.history.pop_back();
  return location;
}

Location removeRoute(Location location, const actions::RemoveRoute& action) {
  std::vector<Shared<Route>>& history = location.history;
  const auto isIt = [&](const Shared<Route>& route) { return route->intent == action.intent; };
  const auto found = std::find_if(history.rbegin(), history.rend(), isIt);
  if (found != history.rend()) history.erase(std::next(found).base());
  return location;
}

// With a conversation goes what was shown of it, and what lay over that.
Location closeScreensOf(Location location, const actions::RemovedConversation& action) {
  std::vector<Shared<Route>>& history = location.history;
  const auto first = std::ranges::find_if(
      history, [&](const Shared<Route>& route) { return route->parameters.conversationId == action.conversationId; });
  history.erase(first, history.end());
  return history.empty() ? startOfLocation() : location;
}

// Once the chat is turned off there is only the list, which says so.
Location leaveScreens(const Location& location, const actions::ReceivedChatSettings& action) {
  return action.chatEnabled == false ? startOfLocation() : location;
}

ConversationMap addConversation(const ConversationMap& conversations, const actions::ReceivedConversation& action) {
  const Conversation& conversation = action.conversation;
  ConversationMap changed = conversations;
  if (conversation.isOneToOne()) {  // it may have been waited for
    const ConversationId placeholder = IdForFakeOneOnOne(conversation.participants);
    if (changed.contains(placeholder)) changed = changed.erase(placeholder);
  }
  return changed.contains(conversation.id) ? changed : changed.set(conversation.id, share(conversation));
}

// A handler that changes the conversation which the action names, if it is there: change(conversation, action).
template <class Action>
auto change(void (*change)(Conversation&, const Action&)) {
  return [change](const ConversationMap& conversations, const Action& action) {
    const Shared<Conversation>* const before = conversations.find(action.conversationId);
    if (!before) return conversations;
    Conversation changed = **before;
    change(changed, action);
    return changed == **before ? conversations : conversations.set(action.conversationId, share(std::move(changed)));
  };
}

template <class T>
void assign(T& field, const std::optional<std::remove_cvref_t<T>>& given) {
  if (given) field = *given;
}

void rename(Conversation& conversation, const actions::RenamedGroupConversation& action) {
  if (action.title) conversation.title = action.title;
  assign(conversation.isDefaultTitle, action.isDefaultTitle);
  assign(conversation.lastUpdated, action.lastUpdated);
}

void changeParticipants(Conversation& conversation, const actions::ChangedParticipants& action) {
  conversation.participants = action.participants;
  if (action.title) conversation.title = action.title;
  assign(conversation.lastUpdated, action.lastUpdated);
}

void setTyping(Conversation& conversation, const actions::SetUserTyping& action) {
  if (action.isUserTyping) {
    conversation.usersTyping.insert(action.userId);
  } else {
    conversation.usersTyping.erase(action.userId);
  }
}

// Joins what has come to what is known: each message learns which one was right before it, as far as the two tell.
std::vector<Message> joined(std::vector<Message> incoming, const Messages& known) {
  Message* later = nullptr;  // the one that the service listed before
  for (Message& message : incoming) {
    if (const Shared<Message> stored = known.get(message.id)) {
      if (later) later->previousMessageId = message.id;
      if (!message.previousMessageId) message.previousMessageId = stored->previousMessageId;
      message.read = message.read || stored->read;
      message.filteredForReceivers = message.filteredForReceivers || stored->filteredForReceivers;
    }
    later = &message;
  }
  return incoming;
}

void receive(Conversation& conversation, const actions::ReceivedMessages& action) {
  Messages messages = conversation.messages;
  for (Message& message : joined(action.messages, messages)) messages = messages.set(share(std::move(message)));
  if (const Shared<Message> start = messages.get(action.exclusiveStartMessageId); start && !action.messages.empty()) {
    Message followed = *start;
    followed.previousMessageId = action.messages.front().id;
    messages = messages.set(share(std::move(followed)));
  }
  if (messages.empty()) return;
  const DateTime newest = messages.last()->sent;
  if (newest.GetUnixTimestamp() > conversation.lastUpdated.GetUnixTimestamp()) conversation.lastUpdated = newest;
  conversation.messages = std::move(messages);
  conversation.hasUnreadMessages = conversation.hasUnreadMessages || action.shouldMarkConversationUnread;
  conversation.usersTyping.clear();
}

void markRead(Conversation& conversation, const actions::ReadConversation&) {
  for (const Shared<Message>& message : Messages(conversation.messages)) {
    if (message->read) continue;
    Message read = *message;
    read.read = true;
    conversation.messages = conversation.messages.set(share(std::move(read)));
  }
  conversation.hasUnreadMessages = false;
}

template <class Action>
void dropSending(Conversation& conversation, const Action& action) {
  conversation.sendingMessages = conversation.sendingMessages.erase(action.messageId);
}

void replaceSending(Conversation& conversation, const MessageId& id, void (*change)(Message&)) {
  const Shared<Message> message = conversation.sendingMessages.get(id);
  if (!message) return;
  Message changed = *message;
  change(changed);
  conversation.sendingMessages = conversation.sendingMessages.set(share(std::move(changed)));
}

void markFailed(Conversation& conversation, const actions::MessageFailedToSend& action) {
  replaceSending(conversation, action.messageId, [](Message& message) { message.failed = true; });
}

void markDoubtful(Conversation& conversation, const actions::MessageMayHaveArrived& action) {
  replaceSending(conversation, action.messageId, [](Message& message) { message.mayHaveArrived = true; });
}

void markModerated(Conversation& conversation, const actions::MessageModerated& action) {
  replaceSending(conversation, action.messageId, [](Message& message) { message.moderated = true; });
}

ConversationMap addSending(const ConversationMap& conversations, const actions::SendingMessage& action) {
  const Shared<Conversation> before = conversations.get(action.message.conversationId);
  if (!before) return conversations;
  Conversation changed = *before;
  changed.sendingMessages = changed.sendingMessages.set(share(action.message));
  return conversations.set(action.message.conversationId, share(std::move(changed)));
}

chat::Aliases receiveAliases(chat::Aliases aliases, const actions::ReceivedAliases& action) {
  if (!flags::isUniChatAliasesEnabled()) return aliases;
  for (const auto& [userId, alias] : action.aliases) {
    aliases.byUserId = alias.empty() ? aliases.byUserId.erase(userId) : aliases.byUserId.set(userId, alias);
  }
  return aliases;
}

chat::Aliases markFailedAliases(chat::Aliases aliases, const actions::FailedToFetchAliases& action) {
  if (!flags::isUniChatAliasesEnabled()) return aliases;
  for (const UserId& userId : action.userIds) aliases.errorsByUserId = aliases.errorsByUserId.set(userId, true);
  aliases.hasEverErrored = true;
  return aliases;
}

}  // namespace

ConversationId activeConversationId(const kelta::State& state) {
  const Route* const route = state[slices::Location].current();
  return route ? route->parameters.conversationId : ConversationId();
}

int unreadConversationCount(const kelta::State& state) {
  return state[slices::ChatSettings].chatEnabled ? state[slices::UnreadConversationCount] : 0;
}

}  // namespace chat

using namespace chat;

const kelta::Slice<chat::Location> chat::slices::Location{"Location",  startOfLocation(), route,       popRoute,
                                                          removeRoute, closeScreensOf,    leaveScreens};
const kelta::Slice<bool> chat::slices::OpeningConversation{"OpeningConversation", false,
                                                           put(&actions::SetOpeningConversation::isOpening)};
const kelta::Slice<bool> chat::slices::ToggleChatPaused{"ToggleChatPaused", true,
                                                        put(&actions::ToggleChatPaused::isPaused)};
const kelta::Slice<bool> chat::slices::AppLoaded{"AppLoaded", false, put(&actions::SetAppLoaded::isLoaded)};

const kelta::Slice<ConversationMap> chat::slices::Conversations{
    "Conversations",
    {},
    addConversation,
    [](const ConversationMap& conversations, const actions::RemovedConversation& action) {
      return conversations.contains(action.conversationId) ? conversations.erase(action.conversationId) : conversations;
    },
    change(rename),
    change(changeParticipants),
    change(setTyping),
    change<actions::SetUserLeavingConversation>(
        [](Conversation& conversation, const auto& action) { conversation.isUserLeaving = action.isLeaving; }),
    change<actions::SetPinnedGameForConversation>(
        [](Conversation& conversation, const auto& action) { conversation.pinnedGame = action.pinnedGame; }),
    change(receive),
    change<actions::FetchedOldestMessage>(
        [](Conversation& conversation, const auto&) { conversation.fetchedOldestMessage = true; }),
    change(markRead),
    addSending,
    change(dropSending<actions::SentMessage>),
    change(markFailed),
    change(markDoubtful),
    change(markModerated)};
const kelta::Slice<bool> chat::slices::OldestConversationIsFetched{
    "OldestConversationIsFetched", false, [](bool, const actions::ReceivedOldestConversation&) { return true; }};
const kelta::Slice<int> chat::slices::UnreadConversationCount{
    "UnreadConversationCount", 0, put(&actions::SetUnreadConversationCount::count),
    [](int count, const actions::IncrementUnreadConversationCount&) { return count + 1; },
    [](int count, const actions::DecrementUnreadConversationCount&) { return count - 1; }};

const kelta::Slice<chat::Alerts> chat::slices::Alerts{
    "Alerts",
    {},
    [](const chat::Alerts& alerts, const actions::ShowAlert& action) { return alerts.set(share(action.alert)); },
    [](const chat::Alerts& alerts, const actions::DeleteAlert& action) { return alerts.erase(action.id); }};
const kelta::Slice<std::optional<ToastModel>> chat::slices::Toast{
    "Toast",
    {},
    [](const std::optional<ToastModel>&, const actions::ShowToast& action) { return std::optional(action.toast); },
    [](const std::optional<ToastModel>&, const actions::ToastComplete&) { return std::optional<ToastModel>(); }};
const kelta::Slice<chat::ChatSettings> chat::slices::ChatSettings{
    "ChatSettings", {}, [](chat::ChatSettings settings, const actions::ReceivedChatSettings& action) {
      assign(settings.chatEnabled, action.chatEnabled);
      assign(settings.isActiveChatUser, action.isActiveChatUser);
      return settings;
    }};
const kelta::Slice<chat::Aliases> chat::slices::Aliases{"Aliases", {}, receiveAliases, markFailedAliases};
const kelta::Slice<immo::Map<std::string, std::string>> chat::slices::PlaceThumbnails{
    "PlaceThumbnails",
    {},
    kelta::putEntry(&actions::ReceivedPlaceThumbnail::imageToken, &actions::ReceivedPlaceThumbnail::image)};
