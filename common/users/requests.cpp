#include "common/users/requests.h"

#include "base/Text.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/configuration/RollOut.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "common/time/DateTime.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

User presenceIn(const Json& record) {
  User user{.id = idIn(record, "userId")};
  if (const auto type = record["userPresenceType"].integer()) user.presence = WebPresenceMap(*type);
  user.lastLocation = record["lastLocation"].text();
  user.universeId = record["universeId"].id();
  user.placeId = record["placeId"].id();
  user.rootPlaceId = record["rootPlaceId"].id();
  user.gameInstanceId = record["gameId"].id();
  user.lastOnline = 0;
  if (const auto text = record["lastOnline"].text()) {
    if (const auto time = DateTime::fromIsoDate(*text)) user.lastOnline = time->GetUnixTimestamp();
  }
  return user;
}

}  // namespace

bool isNewFriendsEndpointsEnabled() {
  const auto userId = localUserId();
  return userId && ThrottleUserId(flags::UniChatUseNewFriendsEndpointsV2(), *userId);
}

namespace requests {

Promise<FriendCountReply> UsersGetFriendCount(const Networking& networking) {
  const bool isNewer = isNewFriendsEndpointsEnabled();
  const std::string userId = std::to_string(localUserId().value_or(0));
  const HttpResponse response = co_await networking.request(isNewer ? Url().FRIEND_URL + "/my/friends/count"
                                                                    : Url().API_URL + "/user/get-friendship-count?" +
                                                                          makeQueryString({{"userId", userId}}));
  const auto count = response.responseBody["count"].integer();
  FriendCountReply reply;
  if (count) reply.count = static_cast<int>(*count);
  reply.isGood = count && (isNewer || response.responseBody["success"].boolean() == true);
  co_return reply;
}

Promise<std::vector<User>> UsersGetFriends(const Networking& networking, UserId userId) {
  const std::string users = Url().FRIEND_URL + "/users/";
  const HttpResponse response = co_await networking.request(users + encodeUri(userId) + "/friends");
  const Json& data = response.responseBody["data"];
  if (!data.isList()) {  // told without anybody's name
    Analytics().GoogleAnalytics.trackEvent(
        "Chat-" + engine::current().host().device.version(),
        "Http Response Errors - URL: " + users + "{userId}/friends",
        "Response: " + std::to_string(response.responseBody.dump().size()) + " bytes without a list of friends");
  }
  std::vector<User> friends = recordsIn(
      data, [](const Json& entry) { return User::fromData(idIn(entry, "id"), textIfAny(entry, "name"), true); });
  std::set<UserId> ids;
  std::erase_if(friends, [&](const User& user) { return !ids.insert(user.id).second; });
  co_return friends;
}

Promise<std::vector<User>> UsersGetPresence(const Networking& networking, std::vector<UserId> userIds) {
  Json::List numbers;
  for (const UserId& id : userIds) {
    if (const auto number = toNumber<std::int64_t>(id)) numbers.emplace_back(*number);
  }
  const Json body = Json::record({{"userIds", numbers}});
  const HttpResponse response =
      co_await networking.request(Url().PRESENCE_URL + "/presence/users", "POST", {.postBody = body.dump()});
  co_return recordsIn(response.responseBody["userPresences"], presenceIn);
}

}  // namespace requests
