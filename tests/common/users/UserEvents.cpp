#include "common/users/UserEvents.h"

#include "common/events/ConnectionState.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "tests/common/Client.h"

namespace {

class UserEventsTest : public Client {
 protected:
  UserEventsTest() { result(thunks::FriendshipCreated(session)); }
  bool isFriend(const UserId& id) const { return valueOf(slices::Users).get(id)->isFriend.value(); }
  void tellOfMove(const UserId& id) {
    rig.fire("host.event", {"PresenceNotifications", "", R"({"UserId":)" + id + "}"});
  }
  void tellOfFriendship(const char* type, const UserId& other) {
    rig.fire("host.event", {"FriendshipNotifications", "",
                            R"({"Type":")" + std::string(type) + R"(","EventArgs":{"UserId1":)" + other +
                                R"(,"UserId2":)" + me + "}}"});
  }

  const Connection connection = followConnection(store);
  const UserEvents events{session};
};

TEST_F(UserEventsTest, AfterABreakTheSiteIsAskedForAllThatWasMissed) {
  std::vector<UserId>& friends = site.world.user().friends;
  const UserId gone = friends.back(), still = friends.front();
  site.world.line.setOpen(false);
  rig.advance(1);
  friends.pop_back();
  rig.answer("GET", "https://friends.*/friends", {httpReply(500, "{}")}, 1);
  site.world.line.setOpen(true);
  rig.advance(5);
  EXPECT_FALSE(isFriend(gone));
  EXPECT_TRUE(isFriend(still));
  EXPECT_EQ(valueOf(slices::FriendCount), static_cast<int>(friends.size()));
}

TEST_F(UserEventsTest, WhoBecomesAFriendWhileTheFriendsAreOnTheirWayIsOneToo) {
  std::vector<UserId>& friends = site.world.user().friends;
  const std::vector<UserId> all = friends;
  friends.resize(all.size() - 2);
  const auto arrive = rig.hold("POST", "*presence/users", httpReply(200, R"({"userPresences":[]})"));
  for (const UserId& one : {all.end()[-2], all.back()}) {
    friends.push_back(one);
    tellOfFriendship("FriendshipCreated", one);
    rig.advance(0.1);
  }
  arrive();
  rig.advance(1);
  EXPECT_TRUE(isFriend(all.back()));
}

TEST_F(UserEventsTest, WhoIsNoFriendAnyMoreStaysSoWhenAnOlderListComes) {
  std::vector<UserId>& friends = site.world.user().friends;
  const UserId gone = friends.back();
  site.delay = 1;
  (void)thunks::RefreshPeople(session);
  rig.advance(0.1);
  friends.pop_back();
  tellOfFriendship("FriendshipDestroyed", gone);
  rig.advance(5);
  EXPECT_FALSE(isFriend(gone));
}

TEST_F(UserEventsTest, WhereSomebodyIsIsAskedForUntilTheSiteTellsAndTogetherWithOthers) {
  const std::vector<UserId>& friends = site.world.user().friends;
  const std::size_t before = rig.requests().size();
  rig.answer("POST", "*presence/users", {httpReply(500, "{}")}, 1);
  for (const UserId& one : {friends[0], friends[1]}) tellOfMove(one);
  rig.advance(1);
  tellOfMove(friends[2]);
  rig.advance(60);
  ASSERT_EQ(rig.requests().size(), before + 2);
  for (int i = 0; i < 3; ++i) EXPECT_NE(rig.requests().back().body.find(friends[i]), std::string::npos) << i;
}

TEST_F(UserEventsTest, WhereSomebodyIsStaysSoWhenAnOlderAnswerComes) {
  const UserId someone = site.world.user().friends.front();
  const auto reply = [&](int presence) {
    return httpReply(200, R"({"userPresences":[{"userId":)" + someone + R"(,"userPresenceType":)" +
                              std::to_string(presence) + "}]}");
  };
  const auto move = [&] {
    tellOfMove(someone);
    rig.advance(1);
  };
  const auto arrive = rig.hold("POST", "*presence/users", reply(1));
  move();
  rig.answer("POST", "*presence/users", {reply(0)});
  move();
  EXPECT_EQ(valueOf(slices::Users).get(someone)->presence, PresenceType::OFFLINE);
  arrive();
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::Users).get(someone)->presence, PresenceType::OFFLINE);
}

TEST_F(UserEventsTest, WhomTheSiteRefusesIsNotAskedForWithTheNext) {
  const std::vector<UserId>& friends = site.world.user().friends;
  rig.answer("POST", "*presence/users", {httpReply(400, "{}")}, 1);
  for (const UserId& one : {friends[0], friends[1]}) {
    tellOfMove(one);
    rig.advance(1);
  }
  EXPECT_EQ(rig.requests().back().body, R"({"userIds":[)" + friends[1] + "]}");
}

TEST_F(UserEventsTest, ManyNewFriendsAreAskedForOnceWhileTheSiteRefuses) {
  rig.answer("GET", "*/friends", {httpReply(500, "{}")});
  for (int i = 0; i < 10; ++i) {
    (void)thunks::FriendshipCreated(session);
    rig.advance(7);
  }
  const std::size_t before = rig.requests().size();
  rig.advance(60);
  EXPECT_LE(rig.requests().size() - before, 4u);
}

TEST_F(UserEventsTest, OnlyWhereKnownPeopleAreIsAskedFor) {
  const auto asked = [&] { return rig.requests().back().body; };
  const UserId someone = site.world.user().friends.front();
  rig.fire("host.event", {"PresenceBulkNotifications", "", R"([{"UserId":)" + someone + R"(},{"UserId":99}])"});
  rig.advance(0.1);
  EXPECT_NE(asked().find(someone), std::string::npos);
  EXPECT_EQ(asked().find("99"), std::string::npos);
}

}  // namespace
