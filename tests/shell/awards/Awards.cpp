#include "shell/account/SessionSignals.h"
#include "tests/shell/ShellFixture.h"

namespace {

class AwardsTest : public ShellTest {
 protected:
  void view(int what) {
    console.fire("viewChanged", {Json(what)});
    rig.advance(0.5);
  }
};

TEST_F(AwardsTest, TheFifthGameOpensAllOthers) {
  site.world.people.at("1001").played.resize(4);
  signIn();
  rig.advance(2);
  EXPECT_EQ(timesAsked("award AwardYouDidIt"), 1);
  EXPECT_EQ(timesAsked("award AwardSampler"), 0);
  (void)rig.host().console.bridge->beginGame(0, "2020");
  rig.advance(0.5);
  view(0);
  EXPECT_EQ(timesAsked("award AwardSampler"), 1);
  EXPECT_TRUE(shows("More Games Unlocked"));
  EXPECT_EQ(timesAsked("heroStat GamesCount"), 1);
}

TEST_F(AwardsTest, WhoHasPlayedManyFindsThemOpen) {
  signIn();
  rig.advance(2);
  EXPECT_EQ(timesAsked("award AwardWorldTraveler"), 1);
  EXPECT_FALSE(shows("More Games Unlocked"));
}

TEST_F(AwardsTest, GamesDoNotWaitForASilentConsole) {
  start();
  console.delay = 0.4;  // for the account and the log-in
  press(KeyCode::ButtonA, 0.6);
  console.delay = 3600;
  rig.advance(5);
  press({KeyCode::ButtonB, KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::DPadDown, KeyCode::DPadDown});
  EXPECT_TRUE(shows("Continue Playing"));
  EXPECT_FALSE(shows("Play 5 games to unlock more games."));
}

TEST_F(AwardsTest, AnHourInOneGameCounts) {
  signIn();
  view(1);
  rig.advance(3000, 1);
  view(0);
  view(1);
  rig.advance(3000, 1);
  EXPECT_EQ(timesAsked("award AwardDeepDiver"), 0);
  rig.advance(601, 1);
  EXPECT_EQ(timesAsked("award AwardDeepDiver"), 1);
}

TEST_F(AwardsTest, CompanyCounts) {
  signIn();
  rig.advance(1);
  console.answers["partyMembers"] = Json::List{"a"};
  console.fire("partyChanged", {});
  rig.advance(1);
  EXPECT_EQ(timesAsked("award AwardStrengthInNumbers"), 0);
  console.answers["partyMembers"] = Json::List{"a", "b"};
  console.fire("partyChanged", {});
  rig.advance(130);
  EXPECT_EQ(timesAsked("award AwardStrengthInNumbers"), 1);
  EXPECT_EQ(timesAsked("heroStat PartyCount"), 1);
  const auto& friends = site.world.people.at("1001").friends;
  Json::List here;
  for (std::size_t i = 0; i < 3; ++i) here.emplace_back(friends.at(i));
  console.answers["playersHere"] = Json::List{here[0], here[1]};
  view(1);
  EXPECT_EQ(timesAsked("award AwardFoursCompany"), 0);
  console.answers["playersHere"] = here;
  rig.advance(31);
  EXPECT_EQ(timesAsked("award AwardFoursCompany"), 1);
}

TEST_F(AwardsTest, GamesOpenThoughTheSiteWasOutOfOrderAtTheSignIn) {
  console.answers["hasAward"] = false;
  rig.answer("GET", "*sort-MyRecent&*", {httpReply(503, "")}, 3);
  signIn();
  view(1);  // they have found a game all the same
  view(0);
  EXPECT_EQ(timesAsked("award AwardSampler"), 0);
  rig.advance(20);
  EXPECT_TRUE(shows("More Games Unlocked"));
  press(KeyCode::ButtonA);
  EXPECT_FALSE(shows("More Games Unlocked"));  // once is enough
}

TEST_F(AwardsTest, AnInventoryThatIsNotTheirsIsNotCounted) {
  rig.answer("GET", "*users/inventory/list-json*", 200, R"({"IsValid":false,"Data":null})");
  signIn();
  rig.advance(10);
  EXPECT_EQ(timesAsked("heroStat AvatarsEquipped"), 0);
}

}  // namespace
