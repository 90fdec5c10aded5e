#include <algorithm>
#include <set>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/Unsent.h"
#include "chat/sync/reports.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/configuration/Settings.h"
#include "common/http/Networking.h"
#include "common/http/StatusCodes.h"
#include "common/users/UserPictures.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

constexpr int PAGE_SIZE = 30;

std::vector<ConversationId> idsOf(const ConversationPage& page) {
  std::vector<ConversationId> ids;
  for (const Conversation& conversation : page.conversations) ids.push_back(conversation.id);
  return ids;
}

bool knows(const kelta::Store& store, const ConversationId& id) {
  return store.state()[slices::Conversations].contains(id);
}

// Takes over what may have changed while nobody told.
void update(kelta::Store& store, const Conversation& known, const Conversation& present) {
  if (present.title != known.title) {
    store.dispatch(
        actions::RenamedGroupConversation{known.id, present.title, present.isDefaultTitle, present.lastUpdated});
  }
  if (!std::ranges::is_permutation(present.participants, known.participants)) {
    store.dispatch(actions::ChangedParticipants{known.id, present.participants, {}, present.lastUpdated});
  }
  if (present.pinnedGame != known.pinnedGame) {
    store.dispatch(actions::SetPinnedGameForConversation{known.id, present.pinnedGame});
  }
  if (known.hasUnreadMessages && !present.hasUnreadMessages) store.dispatch(actions::ReadConversation{known.id});
}

void storePage(kelta::Store& store, const Networking& networking, const ConversationPage& page) {
  std::vector<ConversationId> newOnes;
  for (const Conversation& conversation : page.conversations) {
    const Shared<Conversation> known = store.state()[slices::Conversations].get(conversation.id);
    if (known) {
      update(store, *known, conversation);
    } else {
      store.dispatch(actions::ReceivedConversation{conversation});
      newOnes.push_back(conversation.id);
    }
  }
  restoreUnsent(store, newOnes);
  std::vector<UserId> people, newPeople;
  for (const User& person : page.people) {
    people.push_back(person.id);
    if (store.state()[slices::Users].contains(person.id)) continue;
    store.dispatch(actions::AddUser{share(person)});
    newPeople.push_back(person.id);
  }
  if (!settings::flag("FetchAliasesOnStartup")) (void)thunks::GetUnknownAliases(store, networking, people);
  if (!newPeople.empty()) (void)thunks::ApiFetchUsersPresences(store, networking, newPeople);
}

Promise<Done> fetchFriends(kelta::Store& store, const Networking& networking) {
  const UserId userId = store.state()[slices::LocalUserId];
  const auto status = [&] { return store.state()[slices::Friends].retrievalStatus.get(userId); };
  while (status() == RetrievalStatus::Fetching) (void)co_await store.changed;  // Home needs them too
  if (store.state()[slices::LocalUserId] != userId) co_return Done{};
  if (status() != RetrievalStatus::Done) {
    co_await thunks::ApiFetchUsersFriends(store, networking, userId,
                                          Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT());
  }
  thunks::AddFriendsWithoutConversation(store);
  co_return Done{};
}

Promise<Done> fetchNextPage(kelta::Store& store, const Networking& networking) {
  if (store.state()[slices::OldestConversationIsFetched]) co_return Done{};
  int known = 0;
  for (const auto& [id, conversation] : ConversationMap(store.state()[slices::Conversations])) {
    known += conversation->serverState == ServerState::CREATED ? 1 : 0;
  }
  // Those that came by themselves move the pages: what is known already is no progress.
  for (int number = known / PAGE_SIZE + 1;; ++number) {
    if (number > 1) reports::fetchedOlderConversations();
    const ConversationPage page = co_await requests::GetUserConversations(networking, number, PAGE_SIZE);
    const std::vector<ConversationId> ids = idsOf(page);
    const bool hasNews = !std::ranges::all_of(ids, [&](const ConversationId& id) { return knows(store, id); });
    storePage(store, networking, page);
    (void)thunks::GetLatestMessages(store, networking, ids);
    if (page.isLast) {
      store.dispatch(actions::ReceivedOldestConversation{});
      (void)co_await fetchFriends(store, networking).outcome();  // the conversations are good without
    }
    if (page.isLast || hasNews) co_return Done{};
  }
}

// The user may have been taken out of it while nobody told.
Promise<Done> removeIfGone(kelta::Store& store, const Networking& networking, ConversationId conversationId) {
  try {
    (void)co_await requests::GetMessages(networking, conversationId, 1);
  } catch (const RequestFailure& failure) {
    if (failure.StatusCode == StatusCodes::FORBIDDEN || failure.StatusCode == StatusCodes::NOT_FOUND)
      store.dispatch(actions::RemovedConversation{conversationId});
  }
  co_return Done{};
}

Promise<Done> fetchSettings(kelta::Store& store, const Networking& networking) {
  const ChatSettingsReply settings = co_await requests::GetChatSettings(networking);
  store.dispatch(actions::ReceivedChatSettings{settings.chatEnabled, settings.isActiveChatUser});
  co_return Done{};
}

Promise<Done> fetchChatData(kelta::Store& store, const Networking& networking) {
  co_await thunks::FetchChatSettings(store, networking);
  if (!store.state()[slices::ChatSettings].chatEnabled) co_return Done{};
  (void)thunks::GetUnreadConversationCount(store, networking);
  const int session = HttpCanceller::currentSession();  // a log-out cuts off the friends, but not what waits for them
  co_await thunks::GetLocalUserConversations(store, networking);
  if (session == HttpCanceller::currentSession()) store.dispatch(actions::SetAppLoaded{true});
  co_return Done{};
}

}  // namespace

const Fetch<Done()> thunks::FetchChatData{"ChatData", fetchChatData};
const Fetch<Done()> thunks::FetchChatSettings{"ChatSettings", fetchSettings};
const Fetch<Done()> thunks::GetLocalUserConversations{"ChatConversations", fetchNextPage};

Promise<Done> thunks::GetConversations(kelta::Store& store, const Networking& networking,
                                       std::vector<ConversationId> conversationIds) {
  const ConversationPage page = co_await requests::GetConversations(networking, conversationIds);
  storePage(store, networking, page);
  (void)GetLatestMessages(store, networking, idsOf(page));
  (void)GetUnreadConversationCount(store, networking);
  co_return Done{};
}

Promise<Done> thunks::OpenConversation(kelta::Store& store, const Networking& networking,
                                       ConversationId conversationId) {
  if (!knows(store, conversationId)) co_await GetConversations(store, networking, {conversationId});
  if (knows(store, conversationId)) {
    store.dispatch(
        actions::SetRoute{Intent::Conversation, {.conversationId = conversationId}, Intent::ConversationHub});
  }
  co_return Done{};
}

Promise<Done> thunks::GetUnreadConversationCount(kelta::Store& store, const Networking& networking) {
  const auto known = [&] { return store.state()[slices::UnreadConversationCount]; };
  for (;;) {
    const int before = known();
    const int count = co_await requests::GetUnreadConversationCount(networking);
    if (known() != before) continue;  // one was read meanwhile, or has become unread: the service counted too early
    store.dispatch(actions::SetUnreadConversationCount{count});
    co_return Done{};
  }
}

Promise<Done> thunks::RefreshConversations(kelta::Store& store, const Networking& networking) {
  if (!store.state()[slices::AppLoaded]) co_return co_await FetchChatData(store, networking);
  const ConversationMap before = store.state()[slices::Conversations];
  std::set<ConversationId> listed;
  std::optional<double> since;  // all that has happened after this is in the list
  for (int number = 1;; ++number) {
    const ConversationPage page = co_await requests::GetUserConversations(networking, number, PAGE_SIZE);
    if (page.conversations.empty()) break;
    const std::vector<ConversationId> ids = idsOf(page);
    listed.insert(ids.begin(), ids.end());
    storePage(store, networking, page);
    co_await GetLatestMessages(store, networking, ids);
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
    if (isExpected && !listed.contains(id)) (void)removeIfGone(store, networking, id);
  }
  co_return co_await GetUnreadConversationCount(store, networking);
}

void thunks::AddFriendsWithoutConversation(kelta::Store& store) {
  const kelta::State state = store.state();
  std::set<UserId> met;
  for (const auto& [id, conversation] : state[slices::Conversations]) {
    if (conversation->isOneToOne()) met.insert(conversation->participants.begin(), conversation->participants.end());
  }
  for (const auto& [id, user] : state[slices::Users]) {
    if (user->isFriend != true || met.contains(id)) continue;
    store.dispatch(actions::ReceivedConversation{Conversation::fromUser(*user, state[slices::LocalUserId])});
  }
}

}  // namespace chat
