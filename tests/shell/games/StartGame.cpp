#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Rig.h"
#include "shell/account/SessionSignals.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/startGame.h"
#include "shell/games/thunks.h"
#include "shell/panels/Question.h"
#include "shell/screens/slices.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace shell {

namespace {

using testing::ElementsAre;

class StartGameTest : public testing::Test {
 protected:
  explicit StartGameTest(std::map<std::string, std::string> settings = {})
      : rig{{.viewport = {1920, 1080}, .settings = std::move(settings), .site = site.responder()}} {
    rig.host().device.kind = engine::Platform::XboxOne;
    rig.host().screen.overscan.set({0.9, 0.9});
    site.world.userId = "1006";  // who has made the place 2001
    site.world.user().played = {"3004", "3005"};
    around.session.begin("1006");
    WhileSignedIn::startAll(Program::Shell, around.session);
    rig.advance(1);
    begun();
  }
  std::vector<std::string> begun() {  // games, since the last call
    std::vector<std::string> games;
    for (const std::string& call : std::exchange(console.calls, {})) {
      if (call.starts_with("beginGame")) games.push_back(call.substr(call.find(' ') + 1));
    }
    return games;
  }
  void play(const PlaceId& placeId) {
    startGame(around.session, placeId);
    rig.advance(0.5);
  }
  Screen top() { return around.store.state()[slices::Screens].front().route->screen; }

  site::Site site;
  Rig rig;
  site::StandInConsole console{site, rig.host().console};
  Surroundings around;
};

TEST_F(StartGameTest, TellsTheConsoleWhoseTheGameIs) {
  play("2001");
  EXPECT_THAT(begun(), ElementsAre("3 2001"));
  rig.advance(2);
  play("2002");
  EXPECT_THAT(begun(), ElementsAre("0 2002"));
  rig.advance(2);
  followIntoGame(around.session, "1002");
  rig.advance(0.5);
  EXPECT_THAT(begun(), ElementsAre("2 1002"));
}

TEST_F(StartGameTest, DoesNotWaitForASilentSite) {
  rig.hold("GET", "*api-get-details*", httpReply(200, "{}"));
  play("7001");  // of which nothing is known yet
  rig.advance(0.6);
  EXPECT_THAT(begun(), ElementsAre("0 7001"));
}

TEST_F(StartGameTest, TwoPressesAreOneGame) {
  console.delay = 0.3;
  startGame(around.session, "2002");
  startGame(around.session, "2002");
  rig.advance(1);
  EXPECT_THAT(begun(), ElementsAre("0 2002"));
}

TEST_F(StartGameTest, WhoComesBackIsNotSentInAgain) {
  console.fire("viewChanged", {Json(0)});
  rig.step();
  play("2002");
  EXPECT_TRUE(begun().empty());
  rig.advance(0.6);
  play("2002");
  EXPECT_EQ(begun().size(), 1);
}

TEST_F(StartGameTest, FitsThePictureFirst) {
  rig.host().screen.overscan.set({-1, 0.9});
  play("2002");
  EXPECT_TRUE(begun().empty());
}

TEST_F(StartGameTest, NeverAsksTheConsoleFromTheAuthoringTool) {
  rig.host().device.tool = true;
  play("2002");
  EXPECT_EQ(top(), Screen::ScreenEdges);
  around.store.state()[slices::Screens].front().route->question->end->resolve(0);  // accepted
  rig.advance(0.5);
  EXPECT_EQ(around.store.state()[slices::Screens].front().route->question->content.message->number, 401);
  EXPECT_TRUE(begun().empty());
}

TEST_F(StartGameTest, SaysWhatWentWrong) {
  console.answers["beginGame"] = Json();
  play("2002");
  EXPECT_EQ(top(), Screen::Panel);
  std::vector<bool> joined;
  const Connection hearing =
      sessionSignals().joined.connect([&](const PlaceId&, bool isSuccess) { joined.push_back(isSuccess); });
  console.fire("gameJoined", {Json(5), Json("2002")});
  console.fire("gameJoined", {Json(0), Json("2009")});
  rig.advance(0.5);
  EXPECT_EQ(joined, (std::vector<bool>{false, true}));
  EXPECT_EQ(around.store.state()[slices::Sorts].shownOf(SortKind::MyRecent)->entries.front().placeId, "2009");
}

TEST_F(StartGameTest, WhoHasJoinedAFriendMayVote) {
  (void)thunks::FetchPlaceVotes(around.session, PlaceId("2030"));  // as its page does
  rig.advance(0.5);
  const auto mayVote = [&] { return around.store.state()[slices::Places].get("2030")->ownVote->canVote; };
  EXPECT_FALSE(mayVote());
  console.fire("gameJoined", {Json(0), Json("2030")});
  rig.advance(0.5);
  EXPECT_TRUE(mayVote());
}

struct NextGamesTest : StartGameTest {
  NextGamesTest() : StartGameTest({{"XboxPlayNextGame", "true"}}) {}
};

TEST_F(NextGamesTest, AreThereForARunningGameUntilTheSignOut) {
  const auto shared = [&] { return rig.host().console.bridge->shared(); };
  const auto recent = around.store.state()[slices::Sorts].shownOf(SortKind::MyRecent);
  const std::string first = recent->entries.front().placeId;
  EXPECT_EQ(shared()["sorts"]["-2"]["orderedSort"]["1"]["PlaceId"].id(), first);
  EXPECT_TRUE(shared()["games"][first]["Name"].isText());
  around.session.end();
  EXPECT_FALSE(shared().find("sorts"));
  EXPECT_FALSE(shared().find("games"));
}

}  // namespace

}  // namespace shell
