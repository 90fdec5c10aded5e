#include <algorithm>

#include "base/Text.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "common/users/requests.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"
#include "shell/friends/actions.h"
#include "shell/friends/slices.h"

namespace shell {

namespace {

FriendStatus statusOf(const User& presence) {
  const auto place = presence.rootPlaceId ? toNumber<std::int64_t>(*presence.rootPlaceId) : std::nullopt;
  switch (presence.presence.value_or(PresenceType::OFFLINE)) {
    case PresenceType::IN_GAME: return place.value_or(0) > 0 ? FriendStatus::InGame : FriendStatus::Online;
    case PresenceType::IN_FORGEWELL: return FriendStatus::InForgewell;
    case PresenceType::ONLINE: return FriendStatus::Online;
    default: return FriendStatus::Offline;
  }
}

// Where there is no console: people whom the site recommends, those in games first.
Promise<FriendList> recommendedFriends(const Networking& networking) {
  const HttpResponse reply = co_await networking.request(Url().FRIEND_URL + "/recommended-users");
  std::map<UserId, std::string> names;
  std::vector<UserId> ids;
  for (const auto& [id, name] : recordsIn(reply.responseBody["recommendedUsers"], [](const Json& entry) {
         return std::pair(UserId(idIn(entry, "userId")), textIfAny(entry, "userName"));
       })) {
    if (names.emplace(id, name).second) ids.push_back(id);
  }
  FriendList friends;
  if (ids.empty()) co_return friends;
  for (const User& presence : co_await requests::UsersGetPresence(networking, ids)) {
    const auto name = names.find(presence.id);
    if (name == names.end()) continue;
    const FriendStatus status = statusOf(presence);
    friends.push_back({.userId = presence.id,
                       .name = name->second,
                       .status = status,
                       .placeId = status == FriendStatus::InGame ? PlaceId(*presence.rootPlaceId) : PlaceId(),
                       .location = presence.lastLocation.value_or("")});
  }
  std::ranges::stable_sort(friends, {}, [](const Friend& one) {
    std::string name = one.name;
    std::ranges::transform(name, name.begin(), toLower);
    return std::pair(one.status, name);
  });
  co_return friends;
}

// Keeps the slice `Friends` as the console knows them.
class FriendKeeper final : public Owner {
 public:
  explicit FriendKeeper(Session& session) {
    const engine::Host& host = engine::current().host();
    if (host.console.bridge && host.console.friends) {
      listen(host.console.friends->changed, [&session](const std::vector<engine::PlatformFriend>& friends) {
        session.dispatch(actions::SetFriends{friendsOf(friends)});
      });
      listen(host.console.bridge->viewChanged, [&session](int view) {
        constexpr int SHELL = 0;
        if (view == SHELL) session.dispatch(actions::ShowLatestFriends{});
      });
      run(ask(session, host.console.friends));
    } else if (host.device.kind == engine::Platform::Windows) {
      run(poll(session));
    } else {
      session.dispatch(actions::SetFriends{});
    }
  }
  ~FriendKeeper() override = default;

 private:
  static Promise<Done> ask(Session& session, std::shared_ptr<engine::PlatformFriendService> service) {
    const auto friends = co_await service->friends().outcome();
    const bool isNews = !session.state()[slices::Friends].latest;  // else the service has told of newer ones
    if (friends.isSuccess() && isNews) session.dispatch(actions::SetFriends{friendsOf(friends.unwrap())});
    co_return Done{};
  }
  static Promise<Done> poll(Session& session) {
    constexpr double INTERVAL = 30;
    while (true) {
      const auto friends = co_await recommendedFriends(session.networking).outcome();
      if (friends.isSuccess()) session.dispatch(actions::SetFriends{friends.unwrap()});
      co_await wait(INTERVAL);
    }
  }
};

const WhileSignedIn FRIENDS{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> { return std::make_shared<FriendKeeper>(session); }};

}  // namespace

}  // namespace shell
