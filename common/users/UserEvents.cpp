#include "common/users/UserEvents.h"

#include "common/account/slices.h"
#include "common/events/ConnectionState.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "common/users/friends.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/loggard/Logging.h"

namespace {

bool areFriendsKnown(const kelta::State& state) { return friendsStatus(state) != RetrievalStatus::NotStarted; }

Json::List listIn(const std::string& detail) {  // it comes from outside
  try {
    return Json::parse(detail).items();
  } catch (const JsonError&) {
    Logging::warn("A host event has no readable list of people");
    return {};
  }
}

}  // namespace

UserEvents::UserEvents(Session& session) : _session(session) {
  keep(observeEvent("PresenceNotifications",
                    [this](const Json& detail, const std::string&) { followPresences({detail}); }));
  keep(observeEvent("FriendshipNotifications",
                    [this](const Json& detail, const std::string&) { followFriendship(detail); }));
  listen(engine::current().host().native.event,
         [this](const std::string& space, const std::string&, const std::string& detail) {
           if (space == "PresenceBulkNotifications") followPresences(listIn(detail));
         });
  listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) {
    const bool isBack = now[slices::ConnectionState] && !before[slices::ConnectionState];
    if (isBack && areFriendsKnown(now)) _session.run(thunks::RefreshPeople(_session));
  });
}

void UserEvents::followFriendship(const Json& detail) {
  const std::string first = detail["EventArgs"]["UserId1"].id().value_or("");
  const std::string second = detail["EventArgs"]["UserId2"].id().value_or("");
  const UserId other = first == _session.state()[slices::LocalUserId] ? second : first;
  const auto type = detail["Type"].text();
  if (other.empty()) return;
  if (type == "FriendshipCreated" && areFriendsKnown(_session.state()))
    _session.run(thunks::FriendshipCreated(_session));
  if (type == "FriendshipDestroyed") thunks::FriendshipDestroyed(_session, other);
}

void UserEvents::followPresences(const Json::List& people) {
  const kelta::State state = _session.state();
  std::vector<UserId> ids;
  for (const Json& person : people) {
    const auto id = person["UserId"].id();
    if (id && state[slices::Users].contains(*id)) ids.push_back(*id);
  }
  if (!ids.empty()) _session.run(thunks::RenewPresences(_session, ids));
}
