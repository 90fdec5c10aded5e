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

TEST_F(UserEventsTest, OnlyWhereKnownPeopleAreIsAskedFor) {
  const auto asked = [&] { return rig.requests().back().body; };
  const UserId someone = site.world.user().friends.front();
  rig.fire("host.event", {"PresenceBulkNotifications", "", R"([{"UserId":)" + someone + R"(},{"UserId":99}])"});
  rig.advance(0.1);
  EXPECT_NE(asked().find(someone), std::string::npos);
  EXPECT_EQ(asked().find("99"), std::string::npos);
}

}  // namespace
