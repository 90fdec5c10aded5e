#include "common/program/Surroundings.h"
#include "packages/gamepad/Section.h"
#include "shell/awards/actions.h"
#include "shell/games/actions.h"
#include "shell/home/SortGrid.h"
#include "shell/screens/ScreenStack.h"
#include "tests/shell/ShellFixture.h"

namespace {

class HomeTest : public ShellTest {
 protected:
  void start() {
    signIn();
    rig.advance(2);
  }
  bool isAt(std::string_view path) {
    const ObjectRef box = rig.engine().selection().get();
    const Object& place = rig.find(path);
    return box && (box.get() == &place || box->isInside(place));
  }
  int renewals() const {  // of the lists
    return static_cast<int>(std::ranges::count_if(
        rig.requests(), [](const auto& one) { return one.url.find("v1/games/sorts") != std::string::npos; }));
  }
};

TEST_F(HomeTest, BeginsAtOneselfHoweverOneComesThere) {
  start();
  EXPECT_TRUE(isAt("Pane/Profile"));
  press(KeyCode::DPadRight);
  EXPECT_TRUE(isAt("MyFavorite"));
  press(KeyCode::DPadDown);
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);
  EXPECT_FALSE(isAt("Panes"));  // all of them have a screen
  press(KeyCode::ButtonB);
  EXPECT_TRUE(isAt("Pane/Profile"));
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("View Gamer Card"));
  press(KeyCode::ButtonB);
  EXPECT_TRUE(isAt("Pane/Profile"));
  press(KeyCode::ButtonB);
  EXPECT_TRUE(isAt("Dock/Home"));
  press(KeyCode::DPadRight);
  press(KeyCode::DPadLeft);
  press(KeyCode::DPadDown);
  EXPECT_TRUE(isAt("Pane/Profile"));
  press(KeyCode::ButtonA);
  EXPECT_TRUE(isAt("Dock/Avatar"));
  rig.click(rig.findText("Friends")->get(PositionOnScreen));
  rig.advance(0.5);
  EXPECT_TRUE(isAt("Dock/Friends"));
}

TEST_F(HomeTest, ShowsListsOfTheUsersOwnOnceTheyAreLongEnough) {
  auto& user = site.world.people.at("1001");
  user.favorites.resize(2);
  user.friends.clear();
  start();
  EXPECT_FALSE(shows("Favorites"));
  EXPECT_TRUE(shows("Recently Played") && shows("Featured"));
  EXPECT_EQ(rig.find("Featured").get(SizeOnScreen).x, 858);  // six of them
  press(KeyCode::DPadDown);
  EXPECT_TRUE(isAt("Pane/Profile"));  // with nobody below
}

TEST_F(HomeTest, ListsAppearTogetherOrNotAtAll) {
  site.delay = 2;
  start();
  EXPECT_FALSE(shows("Favorites") || shows("Featured"));
  rig.advance(4);
  EXPECT_TRUE(shows("Favorites") && shows("Recently Played") && shows("Featured"));
}

TEST_F(HomeTest, GamesThatCouldNotBeHadAreAskedForAgain) {
  const char* const FAILURE = "We could not connect to Kivora. Please check your connection and try again.";
  for (const char* const list : {"MyFavorite", "MyRecent", "Featured"})
    rig.answer("GET", std::string("*sort-") + list + "&*", {httpReply(500, "")}, 2);
  signIn();
  EXPECT_TRUE(shows(FAILURE));
  rig.advance(2);
  EXPECT_TRUE(shows(FAILURE));
  rig.advance(4);
  EXPECT_TRUE(shows("Favorites"));
}

TEST_F(HomeTest, WhoTriesAgainNeedNotWait) {
  rig.answer("GET", "*v1/games/sorts*", {httpReply(500, "")}, 3);
  signIn();
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "We could not connect to Kivora. Please check your connection and try again.");
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Favorites"));
}

TEST_F(HomeTest, ALockedListSaysWhatOpensIt) {
  Surroundings around(vuxel::make<gamepad::Section>(
      {.children = {{"Grid", vuxel::make<shell::SortGrid>({.kind = shell::SortKind::MyRecent, .isLocked = true})}}}));
  rig.advance(0.5);
  EXPECT_TRUE(isAt("Cover"));
  EXPECT_TRUE(shows("Play 5 games to unlock more games."));
  press(KeyCode::DPadDown);
  EXPECT_TRUE(isAt("Cover"));
  around.store.dispatch(shell::actions::HoldAward{"AwardSampler"});
  rig.advance(0.1);
  EXPECT_ANY_THROW(rig.find("Cover"));
}

TEST_F(HomeTest, OnesOwnGamesAreMadeElsewhere) {
  Surroundings around(vuxel::Fragment(
      {{"Grid", vuxel::make<gamepad::Section>(
                    {.children = {{"Grid", vuxel::make<shell::SortGrid>({.kind = shell::SortKind::MyGames})}}})},
       {"Popular", vuxel::make<shell::SortGrid>({.kind = shell::SortKind::Popular, .left = 500})},
       {"Screens", vuxel::make<shell::ScreenStack>({})}}));
  const shell::PlaceSort popular{.kind = shell::SortKind::Popular, .name = "Much Played", .rows = 1};
  around.store.dispatch(shell::actions::SetLatestSorts{
      {share(shell::PlaceSort{.kind = shell::SortKind::MyGames, .rows = 1}), share(popular)}});
  rig.advance(0.5);
  EXPECT_TRUE(shows("My Games") && shows("Much Played"));
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Create more games on your computer to see them here."));
}

TEST_F(HomeTest, HasTheGamepadAfterAScreenThatWasOpenedFromTheTabs) {
  start();
  press(KeyCode::ButtonB);
  EXPECT_TRUE(isAt("Dock/Home"));
  press(KeyCode::ButtonX);
  EXPECT_EQ(selected(), "Account");
  press(KeyCode::ButtonB);
  EXPECT_TRUE(isAt("Pane/Profile"));
}

TEST_F(HomeTest, ListsAreRenewedWhenTheConsoleWakes) {
  start();
  const int before = renewals();
  press(KeyCode::ButtonX);
  EXPECT_NO_THROW(rig.find("MyRecent/More"));
  site.world.people.at("1001").played.resize(3);
  rig.fire("app.resumed");
  rig.advance(1);
  EXPECT_EQ(renewals(), before + 1);
  press(KeyCode::ButtonB);  // back to Home
  EXPECT_ANY_THROW(rig.find("MyRecent/More"));
}

TEST_F(HomeTest, ListsAreRenewedThoughTheyAreShown) {  // long ones go on with their newest token
  rig.answer("GET", "*v1/games/sorts*", 200,
             R"({"sorts":[{"name":"Popular","token":"sort-Popular","tokenExpiryInSeconds":20}]})");
  start();
  press({KeyCode::ButtonB, KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::DPadDown});
  EXPECT_TRUE(shows("Popular"));
  const int before = renewals();
  rig.advance(45);
  EXPECT_EQ(renewals(), before + 2);
}

TEST_F(HomeTest, GamesHaveTheirDetailsThoughTheSiteRefusesOnce) {
  rig.answer("GET", "*api-get-details*", {httpReply(503, "")}, 1);
  start();
  press({KeyCode::DPadRight, KeyCode::ButtonA});
  rig.advance(2);
  EXPECT_TRUE(shows(site.world.games.at("3001").description));
}

TEST_F(HomeTest, FriendsAreTheNewestForWhoeverComesBack) {
  start();
  press(KeyCode::ButtonX);
  site.world.people.at("1001").friends.clear();
  console.fire("friendsChanged", {});
  press(KeyCode::ButtonB);
  EXPECT_TRUE(shows("Your friends are not online"));
}

TEST_F(HomeTest, KnownGamesStayUntilTheNewerOnesAreHere) {
  start();
  press(KeyCode::ButtonX);
  rig.answer("GET", "*v1/games/list*", 500, "");
  rig.fire("app.resumed");  // the console asks anew
  rig.advance(1);
  press(KeyCode::ButtonB);
  EXPECT_TRUE(shows("Favorites") && shows("Recently Played") && shows("Featured"));
  press({KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::ButtonL1});
  EXPECT_TRUE(shows("Favorites") && shows("Recently Played") && shows("Featured"));
}

}  // namespace
