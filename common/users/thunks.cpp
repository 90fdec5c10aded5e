#include "common/users/thunks.h"

#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/thumbnails/thunks.h"
#include "common/users/UserPictures.h"
#include "common/users/actions.h"
#include "common/users/friends.h"
#include "common/users/requests.h"
#include "common/users/slices.h"
#include "engine/Local.h"
#include "engine/waitAtMost.h"
#include "packages/kelta/Store.h"

namespace {

std::map<UserId, Shared<User>> byId(const std::vector<User>& users) {
  std::map<UserId, Shared<User>> map;
  for (const User& user : users) map[user.id] = share(user);
  return map;
}

bool countsFriends() { return flags::UniAppRemoveGetFriendshipCountApiCalls(); }

Promise<Done> fetchAvatar(Session& session) {
  const UserId userId = session.state()[slices::LocalUserId];
  const auto pictures = co_await thunks::ApiFetchUsersThumbnail(
      session.store, session.networking, {userId}, {{AvatarThumbnailTypes::AvatarThumbnail, "Size720x720"}});
  for (const auto& picture : pictures.at(0)) (void)picture.second.unwrap();
  co_return Done{};
}

// Who was a friend before and isn't any more, too: nobody may have told.
std::vector<User> withFormerFriends(const kelta::State& state, std::vector<User> friends, const UserId& whose) {
  if (whose != state[slices::LocalUserId]) return friends;
  for (const Shared<User>& before : allFriends(state)) {
    if (std::ranges::find(friends, before->id, &User::id) == friends.end())
      friends.push_back({.id = before->id, .isFriend = false});
  }
  return friends;
}

struct Presences {
  std::map<UserId, double> since;  // when the site was asked for what is known of each
  std::set<UserId> missing;        // of whom it has yet to tell
  Newest newest;                   // request for those
};

bool isNews(const UserId& id, double asked) {
  double& since = engine::local<Presences>().since[id];
  if (since > asked) return false;
  since = asked;
  return true;
}

// Who waits for the friends doesn't wait long to hear where they are.
Promise<Done> fetchPresences(Session& session, std::vector<UserId> userIds) {
  constexpr double PATIENCE = 4;  // in seconds
  const auto presences = thunks::ApiFetchUsersPresences(session, userIds);
  co_await waitAtMost(PATIENCE, presences);
  if (presences.isSettled()) co_return co_await presences;
  presences.catch_([&session, userIds](const auto&) { (void)thunks::RenewPresences(session, userIds); });
  co_return Done{};
}

Promise<std::vector<UserId>> fetchFriends(Session& session, UserId userId,
                                          std::vector<ThumbnailRequest> thumbnailRequest,
                                          thunks::FriendsCheckPoints checkPoints) {
  if (!countsFriends()) (void)thunks::ApiFetchUsersFriendCount(session);
  checkPoints.startFetchUserFriends();
  const std::vector<User> friends = co_await requests::UsersGetFriends(session.networking, userId);
  std::vector<UserId> friendIds;
  for (const User& user : friends) friendIds.push_back(user.id);
  const std::vector<User> changed = withFormerFriends(session.state(), friends, userId);
  if (countsFriends()) {
    thunks::UpdateUsers(session.store, changed);
  } else {
    session.dispatch(actions::AddUsers{byId(changed)});
  }
  checkPoints.finishFetchUserFriends();
  checkPoints.startFetchUsersPresences();
  (void)thunks::ApiFetchUsersThumbnail(session.store, session.networking, friendIds, std::move(thumbnailRequest));
  if (!friendIds.empty()) co_await fetchPresences(session, friendIds);
  checkPoints.finishFetchUsersPresences();
  co_return friendIds;
}

Promise<Done> fetchOwnFriends(Session& session) {
  co_await thunks::ApiFetchUsersFriends(session, session.state()[slices::LocalUserId],
                                        Constants::AvatarThumbnailRequests::USER_CAROUSEL_HEAD_SHOT());
  co_return Done{};
}

struct FriendsChanged {
  Newest newest;
};

// After a change. Whoever renews them takes the place of those before, while the site refuses.
Promise<Done> renewFriends(Session& session) {
  const auto turn = engine::local<FriendsChanged>().newest.begin();
  return askAnew(session, friendsStatus(session.state()),
                 [&session, turn] { return turn.isCurrent() ? fetchOwnFriends(session) : Promise<Done>(); });
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchLocalUserAvatar{"LocalUserAvatar", fetchAvatar};
const thunks::FetchFriends thunks::ApiFetchUsersFriends{"UserFriends", fetchFriends};

Promise<std::optional<int>> thunks::ApiFetchUsersFriendCount(Session& session) {
  const FriendCountReply reply = co_await requests::UsersGetFriendCount(session.networking);
  if (reply.isGood) session.dispatch(actions::SetFriendCount{*reply.count});
  co_return reply.count;
}

Promise<Done> thunks::ApiFetchUsersPresences(Session& session, std::vector<UserId> userIds) {
  const double asked = engine::now();
  std::vector<User> presences = co_await requests::UsersGetPresence(session.networking, userIds);
  std::erase_if(presences, [asked](const User& user) { return !isNews(user.id, asked); });
  receiveUsersPresence(presences, session.store);
  (void)ApiFetchGamesDataByPlaceIds(session.store, session.networking,
                                    getFriendsActiveGamesPlaceIdsFromUsersPresence(presences, session.store));
  co_return Done{};
}

Promise<Done> thunks::RenewPresences(Session& session, std::vector<UserId> userIds) {
  Presences& presences = engine::local<Presences>();
  presences.missing.insert(userIds.begin(), userIds.end());
  const auto turn = presences.newest.begin();
  co_await wait(0);  // the host may tell of many in one frame

  const UserMap known = session.state()[slices::Users];  // who has signed out knew others
  std::erase_if(presences.missing, [&](const UserId& id) { return !known.contains(id); });
  const std::vector<UserId> missing(presences.missing.begin(), presences.missing.end());
  co_await insist(
      session, [&session, missing] { return ApiFetchUsersPresences(session, missing); }, turn);
  if (turn.isCurrent()) presences.missing.clear();  // also after a "no", which would meet whoever moves next
  co_return Done{};
}

Promise<Done> thunks::FriendshipCreated(Session& session) { return renewFriends(session); }

void thunks::FriendshipDestroyed(Session& session, const UserId& userId) {
  if (session.state()[slices::Users].contains(userId)) UpdateUsers(session.store, {{.id = userId, .isFriend = false}});
  if (friendsStatus(session.state()) == RetrievalStatus::Fetching) (void)renewFriends(session);
  if (!countsFriends()) (void)ApiFetchUsersFriendCount(session);
}

Promise<Done> thunks::RefreshPeople(Session& session) {
  co_await renewFriends(session);
  std::vector<UserId> others;
  for (const auto& [id, user] : immo::Map(session.state()[slices::Users])) {
    if (user->isFriend != true) others.push_back(id);
  }
  if (!others.empty()) co_await RenewPresences(session, others);
  co_return Done{};
}

void thunks::UpdateUsers(kelta::Store& store, const std::vector<User>& users) {
  int newFriends = 0;
  std::vector<User> changed;
  for (const User& user : users) {
    const kelta::State state = store.state();
    const Shared<User> stored = state[slices::Users].get(user.id);
    if (stored && *stored == user) continue;
    newFriends += (user.isFriend == true ? 1 : 0) - (stored && stored->isFriend == true ? 1 : 0);
    changed.push_back(user);
  }
  if (!changed.empty()) store.dispatch(actions::AddUsers{byId(changed)});
  if (newFriends != 0) store.dispatch(actions::SetFriendCount{store.state()[slices::FriendCount] + newFriends});
}

void receiveUsersPresence(const std::vector<User>& presences, kelta::Store& store) {
  for (const User& presence : presences) {
    const kelta::State state = store.state();
    const Shared<User> stored = state[slices::Users].get(presence.id);
    store.dispatch(actions::ReceivedUserPresence{presence, stored ? stored->universeId : std::nullopt});
  }
}

std::vector<PlaceId> getFriendsActiveGamesPlaceIdsFromUsersPresence(const std::vector<User>& presences,
                                                                    const kelta::Store& store) {
  const kelta::State state = store.state();
  std::vector<PlaceId> placeIds;
  for (const User& presence : presences) {
    const bool isKnown = presence.universeId && state[slices::UniversePlaceInfos].contains(*presence.universeId);
    if (presence.presence == PresenceType::IN_GAME && presence.placeId && !isKnown)
      placeIds.push_back(*presence.placeId);
  }
  return placeIds;
}
