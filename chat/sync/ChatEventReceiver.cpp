#include "chat/sync/ChatEventReceiver.h"

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/newest.h"
#include "chat/sync/thunks.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/events/NotificationType.h"
#include "common/http/askAnew.h"
#include "common/users/friends.h"
#include "common/users/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/waitAtMost.h"
#include "packages/kelta/Store.h"
#include "packages/loggard/Logging.h"

namespace chat {

ChatEventReceiver::ChatEventReceiver(Session& session) : _session(session) {
  // A site that has not heard of a log-out goes on telling what is written to whoever has left.
  const auto hear = [this](const char* space, auto take) {
    keep(observeEvent(space, [this, take](const Json& detail, const std::string& detailType) {
      if (isSomebodyHere()) take(detail, detailType);
    }));
  };
  hear("ChatNotifications", [this](const Json& detail, const std::string& detailType) {
    follow(detail, detail["Type"].text().value_or(detailType));
  });
  hear("ChatPrivacySettingNotifications", [this](const Json& detail, const std::string&) {
    const auto type = detail["Type"].text();
    if (type != "ChatDisabled" && type != "ChatEnabled") return;
    settingsReplies().drop();
    _session.dispatch(actions::ReceivedChatSettings{.chatEnabled = type == "ChatEnabled"});
    if (type == "ChatEnabled") _session.run(refresh());
  });
  hear("UserTagChangeNotification", [this](const Json& detail, const std::string&) {
    const auto userId = detail["UserId"].id();
    if (flags::isUniChatAliasesEnabled() && detail["Type"].text() == "UserTagUpdate" && userId)
      _session.dispatch(actions::ReceivedAliases{{{*userId, detail["NewAlias"].text().value_or("")}}});
  });
  engine::NativeHost& host = engine::current().host().native;
  listen(host.event, [this](const std::string& space, const std::string& type, const std::string& detail) {
    if (space != "AppShellNotifications" || detail.empty()) return;
    if (type == "StartConversationWithUserId")
      open([this, detail] { return thunks::OpenConversationWith(_session, detail); });
    if (type == "StartConversationWithId") open([this, detail] { return thunks::OpenConversation(_session, detail); });
  });
  listen(host.connection, [this](const std::string& hub, const std::string& state, const std::string& number,
                                 const std::string& numbers) {
    if (hub == "signalR") followConnection(state, number, numbers);
  });
  listen(_session.store.changed, [this](const kelta::State& state, const kelta::State& before) {
    const int count = unreadConversationCount(state);
    if (count != unreadConversationCount(before))
      broadcast(NotificationType::UNREAD_COUNT, count > 0 ? std::to_string(count) : "");
    if (friendsStatus(state) != friendsStatus(before)) followFriends(state);
    const bool isSeen = !state[slices::ToggleChatPaused];
    const ConversationId open = activeConversationId(state);
    if (isSeen && before[slices::ToggleChatPaused]) thunks::HearMissingNews(_session);
    if (isSeen && open != activeConversationId(before)) thunks::HearMissingNews(_session, open);
    if (_waiting && isSomebodyHere()) _session.run(std::exchange(_waiting, nullptr)());
  });
}

bool ChatEventReceiver::isSomebodyHere() const { return !_session.state()[slices::LocalUserId].empty(); }

void ChatEventReceiver::followFriends(const kelta::State& state) {
  if (state[slices::OldestConversationIsFetched]) thunks::AddFriendsWithoutConversation(_session);
  if (!flags::isAliasFetchedOnStartup()) return;
  std::vector<UserId> friendIds;
  for (const Shared<User>& user : allFriends(state)) friendIds.push_back(user->id);
  _session.run(thunks::GetUnknownAliases(_session, friendIds));
}

void ChatEventReceiver::follow(const Json& detail, const std::string& type) {
  _lastChatNumber = detail["SequenceNumber"].id().value_or("");
  const ConversationId id = detail["ConversationId"].id().value_or("");
  if (id.empty()) return Logging::warn("A chat event names no conversation: " + type);

  if (type == "NewMessage" || type == "NewMessageBySelf") {
    (void)thunks::HearNews(_session, id);
  } else if (type == "ParticipantTyping") {
    if (const auto userId = detail["UserId"].id()) _session.run(thunks::ReceivedUserTyping(_session, id, *userId));
  } else if (type == "NewConversation" || type == "AddedToConversation" || type == "ConversationTitleChanged" ||
             type == "ParticipantAdded" || type == "ParticipantLeft") {
    hearOf(id);
    (void)insist(
        _session, [&session = _session, id] { return thunks::GetConversations(session, {id}); }, _changes[id].begin());
  } else if (type == "ConversationUniverseChanged") {
    hearOf(id);
    _session.dispatch(actions::SetPinnedGameForConversation{
        id, {detail["UniverseId"].id().value_or(""), detail["RootPlaceId"].id().value_or("")}});
  } else if (type == "RemovedFromConversation" || type == "ConversationRemoved") {
    const bool isOpen = activeConversationId(_session.state()) == id;
    thunks::RemoveConversation(_session, id);
    if (isOpen && type == "RemovedFromConversation") {
      _session.dispatch(
          actions::ShowToast{{ToastIDs::REMOVED_FROM_CONVERSATION, "Feature.Chat.Message.RemovedFromConversation"}});
    }
  }
}

// A notification can be tapped before somebody is signed in.
void ChatEventReceiver::open(std::function<Promise<Done>()> conversation) {
  isSomebodyHere() ? _session.run(conversation()) : void(_waiting = std::move(conversation));
}

void ChatEventReceiver::followConnection(const std::string& state, const std::string& number,
                                         const std::string& numbers) {
  if (state != "Connected" || !isSomebodyHere()) return;
  if (hasMissed(number, numbers)) _session.run(refresh());
  const kelta::State present = _session.state();
  for (const auto& [id, conversation] : present[slices::Conversations]) {
    if (thunks::GetOlderMessages.GetFetchingStatus(present, id) == RetrievalStatus::Failed)
      _session.run(thunks::GetOlderMessages(_session, id));
  }
}

bool ChatEventReceiver::hasMissed(const std::string& number, const std::string& numbers) {
  if (!flags::UniChatRecoverSignalRConnection()) return std::exchange(_lastNumber, number) != number;
  try {
    const std::string ofChat = Json::parse(numbers)["ChatNotifications"].id().value_or("");
    return std::exchange(_lastChatNumber, ofChat) != ofChat;
  } catch (const JsonError&) {
    return false;
  }
}

// A service that comes back may refuse the first who ask. Whether the chat is on may be told later: until then it is as
// it was.
Promise<Done> ChatEventReceiver::refresh() {
  constexpr double PATIENCE = 4;  // in seconds
  Session& session = _session;
  if (!session.state()[slices::AppLoaded]) co_return co_await thunks::LoadChat(session);
  const Newest::Turn turn = _refreshes.begin();
  const auto isOn = [&session] { return session.state()[slices::ChatSettings].chatEnabled; };
  const auto askForSettings = [&session] { return thunks::FetchChatSettings(session); };
  const auto askForNews = [&session] { return thunks::RefreshConversations(session); };
  const auto settings = insist(session, askForSettings, turn);
  if (isOn()) co_await waitAtMost(PATIENCE, settings);
  if (!isOn()) co_await settings;
  if (isOn()) co_await insist(session, askForNews, turn);
  co_return Done{};
}

}  // namespace chat
