#include <algorithm>
#include <set>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/Unsent.h"
#include "chat/sync/newest.h"
#include "chat/sync/reports.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/StatusCodes.h"
#include "common/http/askAnew.h"
#include "common/users/UserPictures.h"
#include "common/users/actions.h"
#include "common/users/friends.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace chat {

namespace {

constexpr int PAGE_SIZE = 30;

std::vector<ConversationId> idsOf(const ConversationPage& page) {
  std::vector<ConversationId> ids;
  for (const Conversation& conversation : page.conversations) ids.push_back(conversation.id);
  return ids;
}

bool knows(const Session& session, const ConversationId& id) {
  return session.state()[slices::Conversations].contains(id);
}

// Takes over what may have changed while nobody told.
void update(Session& session, const Conversation& known, const Conversation& present) {
  if (present.title != known.title) {
    session.dispatch(
        actions::RenamedGroupConversation{known.id, present.title, present.isDefaultTitle, present.lastUpdated});
  }
  if (!std::ranges::is_permutation(present.participants, known.participants)) {
    session.dispatch(actions::ChangedParticipants{known.id, present.participants, {}, present.lastUpdated});
  }
  if (present.pinnedGame != known.pinnedGame) {
    session.dispatch(actions::SetPinnedGameForConversation{known.id, present.pinnedGame});
  }
  const Shared<Message> newest = known.messages.last();
  const bool countsAll = !newest || timeOf(*newest) <= present.lastUpdated.GetUnixTimestamp();
  if (known.hasUnreadMessages && !present.hasUnreadMessages && countsAll)
    session.dispatch(actions::ReadConversation{known.id});
}

// Gives back those of which something newer than this page is known: they must be asked for again.
std::vector<ConversationId> storePage(Session& session, const ConversationPage& page, double asked) {
  std::vector<ConversationId> newOnes, outdated;
  for (const Conversation& conversation : page.conversations) {
    const Shared<Conversation> known = session.state()[slices::Conversations].get(conversation.id);
    if (!isNewestOf(conversation.id, asked)) {
      outdated.push_back(conversation.id);
    } else if (known) {
      update(session, *known, conversation);
    } else {
      session.dispatch(actions::ReceivedConversation{conversation});
      newOnes.push_back(conversation.id);
    }
  }
  for (const Message& message : recallUnsent(session.store, newOnes))
    session.dispatch(actions::SendingMessage{message});
  std::vector<UserId> people, newPeople;
  for (const User& person : page.people) {
    people.push_back(person.id);
    if (session.state()[slices::Users].contains(person.id)) continue;
    session.dispatch(actions::AddUser{share(person)});
    newPeople.push_back(person.id);
  }
  if (!flags::isAliasFetchedOnStartup()) (void)thunks::GetUnknownAliases(session, people);
  if (!newPeople.empty()) (void)thunks::ApiFetchUsersPresences(session, newPeople);
  return outdated;
}

// Page by page, from the latest.
Promise<ConversationPage> fetchPage(Session& session, int number) {
  const double asked = engine::now();
  const ConversationPage page = co_await requests::GetUserConversations(session.networking, number, PAGE_SIZE);
  const std::vector<ConversationId> outdated = storePage(session, page, asked);
  if (!outdated.empty())
    (void)insist(session, [&session, outdated] { return thunks::GetConversations(session, outdated); });
  co_return page;
}

Promise<std::vector<UserId>> askForFriends(Session& session) {
  return thunks::ApiFetchUsersFriends(session, session.state()[slices::LocalUserId],
                                      Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT());
}

Promise<Done> fetchFriends(Session& session) {
  if (friendsStatus(session.state()) != RetrievalStatus::Done) co_await askForFriends(session);
  thunks::AddFriendsWithoutConversation(session);
  co_return Done{};
}

Promise<Done> fetchNextPage(Session& session) {
  if (session.state()[slices::OldestConversationIsFetched]) co_return co_await fetchFriends(session);
  const ConversationMap before = session.state()[slices::Conversations];
  int known = 0;
  for (const auto& [id, conversation] : before) known += conversation->serverState == ServerState::CREATED ? 1 : 0;
  // Those that came by themselves move the pages: what is known already is no progress.
  for (int number = known / PAGE_SIZE + 1;; ++number) {
    if (number > 1) reports::fetchedOlderConversations();
    const ConversationPage page = co_await fetchPage(session, number);
    const std::vector<ConversationId> ids = idsOf(page);
    (void)thunks::GetLatestMessages(session, ids);
    if (page.isLast) {
      session.dispatch(actions::ReceivedOldestConversation{});
      (void)fetchFriends(session);  // the conversations are good without them
    }
    const bool hasNews = !std::ranges::all_of(ids, [&](const ConversationId& id) { return before.contains(id); });
    if (page.isLast || hasNews) co_return Done{};
  }
}

// The user may have been taken out of it while nobody told.
Promise<Done> removeIfGone(Session& session, ConversationId conversationId) {
  try {
    (void)co_await requests::GetMessages(session.networking, conversationId, 1);
  } catch (const RequestFailure& failure) {
    if (failure.StatusCode != StatusCodes::FORBIDDEN && failure.StatusCode != StatusCodes::NOT_FOUND) throw;
    thunks::RemoveConversation(session, conversationId);
  }
  co_return Done{};
}

struct Openings {
  Newest turns;
};

// Somebody waits for a conversation, maybe elsewhere: they see that it is coming.
class Opening {
 public:
  explicit Opening(Session& session)
      : _session(session), _turn(engine::local<Openings>().turns.begin()), _screens(session.state()[slices::Location]) {
    _session.dispatch(actions::SetOpeningConversation{true});
  }
  ~Opening() {
    if (_turn.isCurrent()) _session.dispatch(actions::SetOpeningConversation{false});
  }
  Opening(const Opening&) = delete;
  Opening& operator=(const Opening&) = delete;

  // Whoever has asked for another one, or is elsewhere by now and not at the list, is not called away.
  bool isAwaited() const {
    const Location now = _session.state()[slices::Location];
    return _turn.isCurrent() && (now == _screens || now.history.size() == 1);
  }

 private:
  Session& _session;
  const Newest::Turn _turn;
  const Location _screens;
};

// Whoever waits hears when it does not open.
template <class T>
Promise<T> told(Session& session, Promise<T> work) {
  try {
    co_return co_await work;
  } catch (const Failure&) {
    session.dispatch(actions::ShowToast{networkError()});
    throw;
  }
}

bool isTurnedOff(const Session& session) { return !session.state()[slices::ChatSettings].chatEnabled; }

// While the chat is turned off the list is all there is, and says so. Somebody may have turned it on elsewhere, though.
Promise<bool> mayOpen(Session& session) {
  if (!isTurnedOff(session)) co_return true;
  const Opening opening(session);
  (void)co_await thunks::FetchChatSettings(session).outcome();
  co_return !isTurnedOff(session) && opening.isAwaited();
}

// Nobody writes to somebody else meanwhile.
void backToList(Session& session) { session.dispatch(actions::SetRoute{.popToIntent = Intent::ConversationHub}); }

Promise<Done> countUnread(Session& session, Newest::Turn turn) {
  const int count = co_await requests::GetUnreadConversationCount(session.networking);
  if (!turn.isCurrent()) co_return Done{};
  const int before = session.state()[slices::UnreadConversationCount];
  std::vector<ConversationId> unread;
  for (const auto& [id, conversation] : session.state()[slices::Conversations]) {
    if (conversation->hasUnreadMessages) unread.push_back(id);
  }
  // Nobody tells what was read on another device, but the count falls. Some may be too old to be in the list yet.
  if (!unread.empty() && (count < before || count < static_cast<int>(unread.size()))) {
    const double asked = engine::now();
    storePage(session, co_await requests::GetConversations(session.networking, std::move(unread)), asked);
  }
  // Last, so that it still falls for whoever asks again after a failure.
  if (turn.isCurrent()) session.dispatch(actions::SetUnreadConversationCount{count});
  co_return Done{};
}

Promise<Done> fetchSettings(Session& session) {
  const Newest::Turn turn = settingsReplies().begin();
  const ChatSettingsReply settings = co_await requests::GetChatSettings(session.networking);
  if (turn.isCurrent())
    session.dispatch(actions::ReceivedChatSettings{settings.chatEnabled, settings.isActiveChatUser});
  co_return Done{};
}

struct Loadings {
  Newest turns;
};

Promise<Done> fetchChatData(Session& session) {
  co_await thunks::FetchChatSettings(session);
  if (!session.state()[slices::ChatSettings].chatEnabled) co_return Done{};
  (void)thunks::GetUnreadConversationCount(session);
  thunks::TellWhatWasRead(session);
  // Only who has friends can begin a new chat.
  if (friendsStatus(session.state()) == RetrievalStatus::NotStarted) (void)askForFriends(session);
  co_await thunks::GetLocalUserConversations(session);
  session.dispatch(actions::SetAppLoaded{true});
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchChatData{"ChatData", fetchChatData};
const Fetch<Done(Session&)> thunks::FetchChatSettings{"ChatSettings", fetchSettings};
const Fetch<Done(Session&)> thunks::GetLocalUserConversations{"ChatConversations", fetchNextPage};

Promise<Done> thunks::LoadChat(Session& session) {
  const Newest::Turn turn = engine::local<Loadings>().turns.begin();
  return insist(
      session, [&session] { return FetchChatData(session); }, turn);
}

Promise<Done> thunks::GetConversations(Session& session, std::vector<ConversationId> conversationIds) {
  while (!conversationIds.empty()) {
    const double asked = engine::now();
    const ConversationPage page = co_await requests::GetConversations(session.networking, conversationIds);
    conversationIds = storePage(session, page, asked);
    (void)GetLatestMessages(session, idsOf(page));
  }
  (void)GetUnreadConversationCount(session);
  co_return Done{};
}

Promise<Done> thunks::CatchUp(Session& session, ConversationId conversationId) {
  co_await removeIfGone(session, conversationId);
  if (knows(session, conversationId)) co_await GetConversations(session, {conversationId});
  co_return Done{};
}

Promise<Done> thunks::OpenConversation(Session& session, ConversationId conversationId) {
  if (!co_await mayOpen(session)) co_return Done{};
  if (!knows(session, conversationId)) {
    backToList(session);
    const Opening opening(session);
    co_await told(session, GetConversations(session, {conversationId}));
    if (!opening.isAwaited()) co_return Done{};
  }
  if (knows(session, conversationId) && !isTurnedOff(session)) {
    session.dispatch(
        actions::SetRoute{Intent::Conversation, {.conversationId = conversationId}, Intent::ConversationHub});
  }
  co_return Done{};
}

Promise<Done> thunks::OpenConversationWith(Session& session, UserId userId) {
  backToList(session);
  if (!co_await mayOpen(session)) co_return Done{};
  co_return co_await StartConversation(session, {.participants = {userId}});
}

Promise<Done> thunks::StartConversation(Session& session, Conversation draft) {
  const Opening opening(session);
  const ConversationId id = co_await told(session, CreateConversation(session, std::move(draft)));
  if (opening.isAwaited()) co_await OpenConversation(session, id);
  co_return Done{};
}

void thunks::RemoveConversation(Session& session, const ConversationId& conversationId) {
  hearOf(conversationId);
  session.dispatch(actions::RemovedConversation{conversationId});
  (void)GetUnreadConversationCount(session);
}

Promise<Done> thunks::GetUnreadConversationCount(Session& session) {
  const Newest::Turn turn = unreadCounts().begin();
  return insist(
      session, [&session, turn] { return countUnread(session, turn); }, turn);
}

Promise<Done> thunks::RefreshConversations(Session& session) {
  if (!session.state()[slices::AppLoaded]) co_return co_await FetchChatData(session);
  const ConversationMap before = session.state()[slices::Conversations];
  std::set<ConversationId> listed;
  std::optional<double> since;  // all that has happened after this is in the list
  for (int number = 1;; ++number) {
    const ConversationPage page = co_await fetchPage(session, number);
    if (page.conversations.empty()) break;
    const std::vector<ConversationId> ids = idsOf(page);
    listed.insert(ids.begin(), ids.end());
    co_await GetLatestMessages(session, ids);
    if (page.isLast) break;
    // Behind one in which nothing has happened, nothing has happened either.
    const double lastUpdated = page.conversations.back().lastUpdated.GetUnixTimestamp();
    const Shared<Conversation> last = before.get(ids.back());
    if (!last || last->lastUpdated.GetUnixTimestamp() < lastUpdated) continue;
    since = lastUpdated;
    break;
  }
  for (const auto& [id, conversation] : before) {
    const bool isExpected = conversation->serverState == ServerState::CREATED &&
                            (!since || conversation->lastUpdated.GetUnixTimestamp() > *since);
    if (isExpected && !listed.contains(id)) (void)insist(session, [&session, id] { return removeIfGone(session, id); });
  }
  co_return co_await GetUnreadConversationCount(session);
}

void thunks::AddFriendsWithoutConversation(Session& session) {
  const kelta::State state = session.state();
  std::set<UserId> met;
  for (const auto& [id, conversation] : state[slices::Conversations]) {
    if (conversation->isOneToOne()) met.insert(conversation->participants.begin(), conversation->participants.end());
  }
  for (const auto& [id, user] : state[slices::Users]) {
    if (user->isFriend != true || met.contains(id)) continue;
    session.dispatch(actions::ReceivedConversation{Conversation::fromUser(*user, state[slices::LocalUserId])});
  }
}

}  // namespace chat
