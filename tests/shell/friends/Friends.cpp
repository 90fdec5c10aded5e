#include "tests/shell/ShellFixture.h"

namespace {

using testing::Contains;
using testing::HasSubstr;

class FriendsTest : public ShellTest {
 protected:
  void start(engine::Platform platform) {
    rig.host().device.kind = platform;
    ShellTest::start();
    press(KeyCode::ButtonA);
    while (!shows("Snap Party App")) press(KeyCode::ButtonR1);
    press(KeyCode::DPadDown);
  }
};

TEST_F(FriendsTest, StandStillWhileTheyAreShown) {
  start(engine::Platform::XboxOne);
  EXPECT_TRUE(shows("Tobias"));
  auto& friends = site.world.people.at("1001").friends;
  const auto before = friends;
  friends.clear();
  console.fire("friendsChanged", {});
  rig.advance(0.5);
  EXPECT_TRUE(shows("Tobias"));
  press(KeyCode::ButtonL1);
  press(KeyCode::ButtonL1);
  press(KeyCode::ButtonR1);
  EXPECT_FALSE(shows("Tobias"));
  EXPECT_TRUE(shows("Your friends are not online"));
  press(KeyCode::DPadDown);
  press(KeyCode::DPadRight);  // nobody to go to
  press(KeyCode::DPadDown);
  EXPECT_FALSE(shows("Your friends are not online"));
}

TEST_F(FriendsTest, AreTheNewestOnesAfterAGame) {
  start(engine::Platform::XboxOne);
  press(KeyCode::DPadRight);
  EXPECT_EQ(selected(), "Tobias");
  for (const UserId& id : site.world.people.at("1001").friends) site.world.people.at(id).presence = {{}};
  console.fire("viewChanged", {Json(1)});
  console.fire("friendsChanged", {});
  rig.advance(60);
  EXPECT_TRUE(shows("Tobias"));
  console.fire("viewChanged", {Json(0)});
  rig.advance(1);
  EXPECT_TRUE(shows("Your friends are not online"));
  EXPECT_EQ(selected(), "Online");
  press(KeyCode::DPadDown);
  EXPECT_EQ(selected(), "All");
}

TEST_F(FriendsTest, HaveTheirFacesWhenTheirTabOpens) {
  signIn();
  rig.advance(2);
  EXPECT_THAT(rig.requests(), Contains(testing::Field(&engine::WebRequest::url, HasSubstr("users/1007/thumbnail"))));
}

TEST_F(FriendsTest, CanBeJoinedAndLookedAt) {
  start(engine::Platform::XboxOne);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Join Game") && shows("View Game Details") && shows("View Gamer Card"));
  press(KeyCode::DPadDown);
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);
  EXPECT_THAT(console.calls, Contains(HasSubstr("showProfile")));
  EXPECT_FALSE(shows("Join Game"));
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);
  EXPECT_FALSE(shows("Join Game"));  // Yuki is in no game
  EXPECT_TRUE(shows("View Gamer Card"));
  press(KeyCode::ButtonB);
  press({KeyCode::ButtonL1, KeyCode::ButtonL1, KeyCode::ButtonR1, KeyCode::DPadDown, KeyCode::DPadRight});
  EXPECT_EQ(selected(), "Tobias");  // whoever comes back to the tab begins anew
  press(KeyCode::ButtonB);
  press(KeyCode::DPadDown);  // among the categories again
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Join Game"));
}

TEST_F(FriendsTest, OpenTheirPartyOnceThoughTheConsoleIsSlow) {
  start(engine::Platform::XboxOne);
  console.delay = 2;
  press(KeyCode::ButtonX);
  press(KeyCode::ButtonX);
  rig.advance(3);
  EXPECT_EQ(timesAsked("showParty"), 1);
  press(KeyCode::ButtonX);
  EXPECT_EQ(timesAsked("showParty"), 2);
}

TEST_F(FriendsTest, AreRecommendedOnesWithoutAConsole) {
  rig.host().console = {};
  site.world.userId = "1001";
  start(engine::Platform::Windows);
  rig.advance(2);
  EXPECT_TRUE(rig.unexpectedRequests().empty());
  EXPECT_FALSE(shows("Your friends are not online"));
  rig.picture("friends.png");
}

TEST_F(FriendsTest, StayWhenTheyCannotBeAskedFor) {
  rig.host().console = {};
  site.world.userId = "1001";
  rig.answer("GET", "*recommended-users*", {httpReply(500, "")}, 1);
  start(engine::Platform::Windows);
  EXPECT_FALSE(shows("Your friends are not online"));  // who knows?
  rig.advance(31);
  const std::size_t known = rig.dump().size();
  rig.answer("GET", "*", 500, "");
  rig.advance(31);
  press(KeyCode::ButtonL1);
  press(KeyCode::ButtonL1);
  press(KeyCode::ButtonR1);
  EXPECT_EQ(rig.dump().size(), known);
}

}  // namespace
