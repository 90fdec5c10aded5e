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
  signIn();
  rig.advance(2);
  const int before = timesAsked("award AwardSampler");
  const bool wasTold = shows("More Games Unlocked");
  EXPECT_EQ(before > 0, wasTold);  // as many as the user has played
  if (wasTold) press(KeyCode::ButtonA);
  for (const auto& [id, game] : site.world.games) {
    console.fire("gameJoined", {Json(0), Json(game.placeId)});
    if (timesAsked("heroStat GamesCount") == 0) view(1);
  }
  view(0);
  EXPECT_GT(timesAsked("award AwardSampler"), before);
  EXPECT_GT(timesAsked("award AwardWorldTraveler"), 0);
  EXPECT_EQ(shows("More Games Unlocked"), !wasTold);
  EXPECT_EQ(timesAsked("heroStat GamesCount"), 1);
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

}  // namespace
