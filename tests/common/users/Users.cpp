#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/localization/Localization.h"
#include "common/thumbnails/actions.h"
#include "common/thumbnails/slices.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

class UsersTest : public testing::Test {
 protected:
  UsersTest() {
    rig.engine().web().setSiteAddress("https://www.kivora.example");
    rig.host().players.local.set(engine::LocalPlayer{.id = "123"});
  }
  Shared<User> user(const std::string& id) const { return store.state()[slices::Users].get(id); }
  int friendCount() const { return store.state()[slices::FriendCount]; }
  static User person(const std::string& id, bool isFriend, std::optional<PresenceType> presence = {}) {
    return {.id = id, .name = "User " + id, .isFriend = isFriend, .presence = presence};
  }

  Rig rig;
  Networking networking;
  kelta::Store store;
  Session session{store, networking};
};

TEST_F(UsersTest, UpdatesKeepWhatTheyDoNotName) {
  User known = person("1", false, PresenceType::ONLINE);
  known.thumbnails[AvatarThumbnailTypes::HeadShot]["Size150x150"] = "large";
  store.dispatch(actions::AddUser{share(known)});
  const Shared<User> before = user("1");
  store.dispatch(actions::AddUsers{
      {{"1", share(User{.id = "1", .name = "New", .isFriend = true})}, {"2", share(person("2", true))}}});
  store.dispatch(actions::SetUserThumbnail{"1", "small", AvatarThumbnailTypes::HeadShot, "Size48x48"});
  store.dispatch(actions::SetUserMembershipType{"1", 4});
  const Shared<User> after = user("1");
  EXPECT_EQ(before->name, "User 1");
  EXPECT_EQ(after->name, "New");
  EXPECT_EQ(after->presence, PresenceType::ONLINE);
  EXPECT_EQ(after->thumbnail(AvatarThumbnailTypes::HeadShot, "Size150x150"), "large");
  EXPECT_EQ(after->thumbnail(AvatarThumbnailTypes::HeadShot, "Size48x48"), "small");
  EXPECT_EQ(after->membership, 4);
  store.dispatch(actions::AddUsers{{{"2", share(person("2", true))}}});
  store.dispatch(actions::RemoveUser{"1"});
  store.dispatch(actions::RemoveUser{"9"});
  EXPECT_EQ(store.state()[slices::Users].size(), 1u);
}

TEST_F(UsersTest, UnknownUsersAreNeverMadeByAnUpdate) {
  store.dispatch(actions::SetUserIsFriend{"7", true});
  store.dispatch(actions::SetUserPresence{"7", PresenceType::ONLINE});
  store.dispatch(actions::SetUserMembershipType{"7", 1});
  EXPECT_EQ(store.state()[slices::Users].size(), 0u);
  EXPECT_EQ(rig.warnings(), (std::vector<std::string>{"Setting isFriend on user 7 who doesn't exist yet",
                                                      "Setting presence on user 7 who doesn't exist yet"}));
}

TEST_F(UsersTest, PresencesHaveAText) {
  const Localization texts = Localization::mock();
  const std::tuple<std::optional<PresenceType>, std::optional<std::string>, const char*> cases[] = {
      {std::nullopt, "A game", ""},
      {PresenceType::OFFLINE, "A game", "Offline"},
      {PresenceType::ONLINE, "A game", "Online"},
      {PresenceType::IN_GAME, "A game", "A game"},
      {PresenceType::IN_FORGEWELL, std::nullopt, "Online"}};
  for (const auto& [presence, location, text] : cases) {
    EXPECT_EQ(userPresenceToText(texts, {.presence = presence, .lastLocation = location}), text);
  }
}

TEST_F(UsersTest, FriendsAreCountedAsTheyComeAndGo) {
  std::vector<User> users;
  for (int i = 1; i <= 6; ++i) users.push_back(person(std::to_string(i), i != 6));
  thunks::UpdateUsers(store, users);
  EXPECT_EQ(friendCount(), 5);
  thunks::UpdateUsers(
      store, {person("1", true, PresenceType::ONLINE), person("2", false), person("3", false), person("7", true)});
  EXPECT_EQ(friendCount(), 4);
}

TEST_F(UsersTest, FriendsComeWithTheirPresencesPicturesAndGames) {
  rig.answer("GET", "*friends.kivora.example/v1/users/123/friends", 200,
             R"({"data":[{"id":5,"name":"Ada"},{"name":"Nobody"},{"id":6,"name":"Ben"},{"id":5,"name":"Ada"}]})");
  rig.answer("POST", "*presence/users", 200, R"({"userPresences":[
      {"userId":5,"userPresenceType":2,"lastLocation":"Brick Run","placeId":50,"rootPlaceId":50,"gameId":"a-b","universeId":500,
       "lastOnline":"2017-04-10T20:40:16Z"},
      {"userPresenceType":1},{"userId":6,"userPresenceType":9}]})");
  rig.answer("GET", "*avatar-headshot*", 200, R"({"data":[{"targetId":5,"state":"Completed","imageUrl":"ada.png"}]})");
  rig.answer("GET", "*multiget-place-details*", 200,
             R"([{"placeId":51},{"placeId":50,"universeId":500,"name":"Brick Run"}])");
  rig.answer("GET", "*games/icons*", 200, R"({"data":[{"targetId":500,"state":"Completed","imageUrl":"icon.png"}]})");

  std::vector<UserId> ids;
  std::string told;
  const auto tell = [&told](char point) { return [&told, point] { told += point; }; };
  thunks::ApiFetchUsersFriends(session, "123", {{AvatarThumbnailTypes::HeadShot, "Size150x150"}},
                               {tell('f'), tell('F'), tell('p'), tell('P')})
      .andThen([&](const auto& friendIds) { ids = friendIds; });
  rig.advance(1);
  EXPECT_EQ(ids, (std::vector<UserId>{"5", "6"}));
  EXPECT_EQ(told, "fFpP");
  EXPECT_EQ(user("5")->presence, PresenceType::IN_GAME);
  EXPECT_EQ(user("5")->gameInstanceId, "a-b");
  EXPECT_EQ(user("5")->lastOnline, 1491856816);
  EXPECT_EQ(user("5")->thumbnail(AvatarThumbnailTypes::HeadShot, "Size150x150"), "ada.png");
  EXPECT_EQ(user("6")->presence, std::nullopt);
  EXPECT_EQ(user("6")->lastOnline, 0);
  EXPECT_EQ(friendCount(), 2);
  EXPECT_EQ(store.state()[slices::UniversePlaceInfos].get("500")->name, "Brick Run");
  EXPECT_EQ(store.state()[slices::GameIcons].get("500")->url, "icon.png");
  EXPECT_EQ(thunks::ApiFetchUsersFriends.GetFetchingStatus(store.state(), UserId("123")), RetrievalStatus::Done);
  EXPECT_TRUE(rig.unexpectedRequests().empty());
}

TEST_F(UsersTest, AnOddListOfFriendsIsReportedWithoutNames) {
  rig.answer("GET", "*/users/123/friends", 200, R"({"Ada":5})");
  (void)thunks::ApiFetchUsersFriends(session, "123", {});
  rig.advance(1);
  ASSERT_FALSE(rig.analytics().empty());
  EXPECT_EQ(rig.analytics().back().name,
            "Http Response Errors - URL: https://friends.kivora.example/v1/users/{userId}/friends");
  EXPECT_EQ(rig.analytics().back().fields.at("label"), "Response: 9 bytes without a list of friends");
}

TEST_F(UsersTest, AFailedPresenceFailsTheFetchButKeepsTheFriends) {
  rig.answer("GET", "*friends", 200, R"({"data":[{"id":5,"name":"Ada"}]})");
  rig.answer("POST", "*presence/users", 400, "{}");
  std::string failure;
  thunks::ApiFetchUsersFriends(session, "123", {}).catch_([&](const std::exception_ptr& error) {
    failure = messageOf(error);
  });
  rig.advance(1);
  EXPECT_EQ(failure, "HTTP 400");
  EXPECT_TRUE(user("5"));
  EXPECT_EQ(thunks::ApiFetchUsersFriends.GetFetchingStatus(store.state(), UserId("123")), RetrievalStatus::Failed);
}

TEST_F(UsersTest, ASilentPresenceDoesNotHoldUpTheFriends) {
  rig.answer("GET", "*friends", 200, R"({"data":[{"id":5,"name":"Ada"}]})");
  const auto end = rig.hold("POST", "*presence/users", httpReply(500, "{}"));
  (void)thunks::ApiFetchUsersFriends(session, "123", {});
  rig.advance(5);
  EXPECT_EQ(thunks::ApiFetchUsersFriends.GetFetchingStatus(store.state(), UserId("123")), RetrievalStatus::Done);
  rig.answer("POST", "*presence/users", 200, R"({"userPresences":[{"userId":5,"userPresenceType":1}]})");
  end();
  rig.advance(0.1);
  EXPECT_EQ(user("5")->presence, PresenceType::ONLINE);
}

TEST_F(UsersTest, TheFriendCountComesFromTheServiceThatTheUserIsOn) {
  rig.answer("GET", "https://api.kivora.example//user/get-friendship-count?userId=123", 200,
             R"({"success":false,"count":8})");
  rig.answer("GET", "*my/friends/count", 200, R"({"count":0})");
  store.dispatch(actions::SetFriendCount{3});
  std::optional<int> count;
  const auto take = [&](const std::optional<int>& reply) { count = reply; };
  thunks::ApiFetchUsersFriendCount(session).andThen(take);
  rig.advance(0.1);
  EXPECT_EQ(count, 8);
  EXPECT_EQ(friendCount(), 3);
  rig.host().settings.set("UniChatUseNewFriendsEndpointsV2", "100");
  thunks::ApiFetchUsersFriendCount(session).andThen(take);
  rig.advance(0.1);
  EXPECT_EQ(friendCount(), 0);
}

}  // namespace
