#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "common/http/Fetch.h"
#include "common/thumbnails/ThumbnailRequest.h"
#include "common/users/User.h"

namespace thunks {

Promise<std::optional<int>> ApiFetchUsersFriendCount(Session& session);

struct FriendsCheckPoints {  // for who measures
  Callback<void()> startFetchUserFriends = {}, finishFetchUserFriends = {};
  Callback<void()> startFetchUsersPresences = {}, finishFetchUsersPresences = {};
};

// Stores the friends, then their presences, and resolves with their ids in the service's order. Their pictures and
// games come by themselves. Whoever joins a fetch that is under way hears of no check point.
struct FetchFriends : Fetch<std::vector<UserId>(Session&, UserId, std::vector<ThumbnailRequest>, FriendsCheckPoints)> {
  using Fetch::Fetch;
  Promise<std::vector<UserId>> operator()(Session& session, UserId userId, std::vector<ThumbnailRequest> thumbnails,
                                          FriendsCheckPoints checkPoints = {}) const {
    return Fetch::operator()(session, std::move(userId), std::move(thumbnails), std::move(checkPoints));
  }
};
extern const FetchFriends ApiFetchUsersFriends;
Promise<Done> ApiFetchUsersPresences(Session& session, std::vector<UserId> userIds);
// Where people are who have moved: until the site tells or refuses, in one request with all whom it still owes.
Promise<Done> RenewPresences(Session& session, std::vector<UserId> userIds);

extern const Fetch<Done(Session&)> FetchLocalUserAvatar;  // the whole body, 720 pixels wide

// The host has told of a friend who is new or gone.
Promise<Done> FriendshipCreated(Session& session);
void FriendshipDestroyed(Session& session, const UserId& userId);

// After a break: the friends, then where all others are whom the store knows. It asks until it has an answer.
Promise<Done> RefreshPeople(Session& session);

void UpdateUsers(kelta::Store& store, const std::vector<User>& users);  // counts the friends who came and went

}  // namespace thunks

void receiveUsersPresence(const std::vector<User>& presences, kelta::Store& store);
// The places of friends in games of which nothing is known yet.
std::vector<PlaceId> getFriendsActiveGamesPlaceIdsFromUsersPresence(const std::vector<User>& presences,
                                                                    const kelta::Store& store);
