/*
 * Registers the calls about the signed-in user's account, in one Service for the app and one for
 * the console. The handlers hold a reference to the Site's world, so it has to outlive them. What
 * the world does not keep, the messages marked as read and the users who play apart, lives in sets
 * that are shared between the handler that writes them and the one that reads them.
 */
#include "engine/Engine.h"
#include "engine/Host.h"
#include "site/Site.h"

// What the app's frame asks about the signed-in user: theme, banner, and what waits to be read.
namespace site {

namespace {

// These are fixed counts, not data of the world. Two calls report FRIEND_REQUESTS, and through the
// one constant they agree.
constexpr int FRIEND_REQUESTS = 3;
constexpr int MESSAGES = 112;
constexpr int NOTIFICATIONS = 7;

// What waits for the user: nothing, for who is so new that nobody knows them.
int waiting(World& world, int count) { return world.user().friends.empty() ? 0 : count; }

const Service ACCOUNT = [](Site& site) {
  World& world = site.world;

  site.on("GET", "api", "users/account-info", [&world](const Call&) -> Reply {
    const Person& user = world.user();
    return Json::record({{"userId", asNumber(user.id)},
                         {"username", user.name},
                         {"displayName", user.displayName},
                         {"ageGroup", user.ageGroup},
                         {"membershipType", user.membership}});
  });
  site.on("GET", "api", "users/{userId}", [&world](const Call& call) -> Reply {  // anybody
    const auto person = world.people.find(call["userId"]);
    if (person == world.people.end()) return Reply::notFound();
    return Json::record({{"Id", asNumber(person->first)}, {"Username", person->second.name}});
  });
  site.on("GET", "accountsettings", "v1/email", [&world](const Call&) -> Reply {
    const Account& account = world.accounts[world.user().id];
    return Json::record({{"emailAddress", account.email}, {"verified", account.isVerified}});
  });
  // The account and its device agree: who has chosen a theme on one finds it on the other.
  site.on("GET", "accountsettings", "v1/themes/User/{userId}", [&world](const Call& call) -> Reply {
    // The userId goes no further than this lookup: the theme itself comes from the host's native
    // settings, and an empty one is answered as Dark.
    world.user(call["userId"]);
    const std::string theme = engine::current().host().native.theme.get();
    return Json::record({{"themeType", theme.empty() ? "Dark" : theme}});
  });

  site.on("GET", "api", "alerts/alert-info", [](const Call&) -> Reply {
    return Json::record(
        {{"Text", "The harbor is being swept tonight. Games may pause for a minute."}, {"IsVisible", true}});
  });

  // Both handlers below own this set together, so it lives as long as either of them. As a set it
  // counts a message once, however often it is marked: three different ids leave 112 - 3 = 109
  // unread.
  const auto read = std::make_shared<std::set<std::string>>();
  site.on("POST", "apis", "screen-time-api/v1/messages/mark-read", [&world, read](const Call& call) -> Reply {
    world.user();
    // An empty id would otherwise enter the set and lower the unread count by one.
    if (call["messageId"].empty()) return Reply::error(400, "NoMessage");
    read->insert(call["messageId"]);
    return Json::record();
  });
  site.on("GET", "api", "incoming-items/counts", [&world, read](const Call&) -> Reply {
    return Json::record({{"unreadMessageCount", waiting(world, MESSAGES - static_cast<int>(read->size()))},
                         {"friendRequestsCount", waiting(world, FRIEND_REQUESTS)}});
  });
  site.on("GET", "friends", "v1/user/friend-requests/count", [&world](const Call&) -> Reply {
    return Json::record({{"count", waiting(world, FRIEND_REQUESTS)}});
  });
  site.on("GET", "notifications", "v2/stream-notifications/unread-count", [&world](const Call&) -> Reply {
    return Json::record({{"unreadNotifications", waiting(world, NOTIFICATIONS)}});
  });
  site.on("POST", "presence", "v1/presence/register-app-presence", [&world](const Call& call) -> Reply {
    world.user();
    // The location only has to be there as text; it is not stored.
    return call.json()["location"].text() ? Reply::empty() : Reply::error(400, "NoLocation");
  });
};

const Service CONSOLE_ACCOUNT = [](Site& site) {
  World& world = site.world;

  site.on("POST", "api", "presence/register-app-presence", [&world](const Call&) -> Reply {
    world.user();
    return Reply::empty();
  });
  // Being absent from the set means that cross-play is on, so it is on for whoever has never
  // chosen.
  const auto apart = std::make_shared<std::set<UserId>>();  // who does not play with other devices
  site.on("GET", "api", "user/CrossPlayStatus", [&world, apart](const Call&) -> Reply {
    const UserId& id = world.user().id;
    return Json::record({{"userId", asNumber(id)}, {"isEnabled", !apart->contains(id)}});
  });
  site.on("POST", "api", "user/CrossPlayStatus", [&world, apart](const Call& call) -> Reply {
    const std::string isEnabled = call["isEnabled"];
    // Anything but these two exact words is refused, so a missing value does not count as "false".
    if (isEnabled != "true" && isEnabled != "false") return Reply::error(400, "BadRequest");
    if (isEnabled == "true") {
      apart->erase(world.user().id);
    } else {
      apart->insert(world.user().id);
    }
    return Json::record({{"success", true}});
  });
  site.on("POST", "api", "moderation/reportabuse", [&world](const Call& call) -> Reply {
    world.user();
    const Json report = call.json();
    // All four fields must be texts, or the report is refused. A complete one is acknowledged and
    // not stored.
    for (const char* field : {"reportingItemTypeName", "reportingItemId", "reportCategoryId", "comment"}) {
      if (!report[field].text()) return Reply::error(400, "BadReport");
    }
    return Reply::empty();
  });

  site.on("GET", "api", "xbox/get-login-consecutive-days", [&world](const Call&) -> Reply {
    constexpr int DAYS = 12;
    // A user with friends gets 12. For one without, waiting() gives 0, which is raised to 1 so
    // that the count never falls below one day.
    return Json::record({{"count", std::max(waiting(world, DAYS), 1)}});
  });
  site.on("GET", "api", "user/get-vote-count", [&world](const Call&) -> Reply {
    const Person& user = world.user();
    return Json::record({{"UserId", asNumber(user.id)}, {"VoteCount", static_cast<int>(user.votes.size())}});
  });
};

}  // namespace

}  // namespace site
