#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/account/SessionSignals.h"
#include "shell/games/slices.h"
#include "shell/panels/ask.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"
#include "site/Site.h"

namespace {

using enum KeyCode;

constexpr const char *PLAYED = "2001", *NEW = "2030";

class GameDetailTest : public testing::Test {
 protected:
  GameDetailTest() {
    rig.host().device.kind = engine::Platform::XboxOne;
    around.session.begin("1001");
  }
  void open(const char* placeId) {
    around.store.dispatch(shell::actions::OpenScreen{{.screen = shell::Screen::GameDetail, .placeId = placeId}});
    rig.advance(2);
  }
  void press(std::initializer_list<KeyCode> buttons) {
    for (const KeyCode button : buttons) {
      rig.pad(button);
      rig.advance(0.7);
    }
  }
  bool shows(const char* text) { return static_cast<bool>(rig.findText(text)); }
  bool showsVotes() {
    return std::ranges::any_of(rig.dump(), [](const auto& one) { return one.path.ends_with("Opinions/Bar"); });
  }
  shell::Screen top() const { return around.store.state()[shell::slices::Screens].front().route->screen; }
  bool isSelected(const char* text) {  // written on it
    const ObjectRef box = rig.engine().selection().get(), words = rig.findText(text);
    return box && words && words->isInside(*box);
  }

  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  Surroundings around{vuxel::make<shell::ScreenStack>({})};
};

TEST_F(GameDetailTest, TakesAVoteAndTakesItBack) {
  open(PLAYED);
  const std::int64_t before = site.world.games.at("3001").upVotes;
  EXPECT_TRUE(isSelected("Play"));
  press({DPadRight, DPadUp, ButtonA});
  EXPECT_TRUE(shows("Liked"));
  EXPECT_EQ(site.world.games.at("3001").upVotes, before + 1);
  press({ButtonA});
  EXPECT_FALSE(shows("Liked"));
  EXPECT_EQ(site.world.games.at("3001").upVotes, before);
  rig.answer("POST", "*voting/vote*", 200, R"({"Success":false,"ModalType":"FloodCheckThresholdMet"})");
  press({ButtonA});
  EXPECT_TRUE(shows("Unable to Vote"));
}

TEST_F(GameDetailTest, OnlyAGameWithoutVotesAwaitsTheFirst) {
  const char* const words = "Be the first to rate this game!";
  site::Game& game = site.world.games.at("3001");
  game.upVotes = game.downVotes = 0;
  rig.answer("GET", "*GameDetailsVotingPanelJson*", {httpReply(500, "")}, 2);
  open(PLAYED);
  EXPECT_FALSE(shows(words));
  press({DPadRight, DPadUp, ButtonA, ButtonA});
  EXPECT_FALSE(shows(words)) << "A vote that was taken back tells nothing of the others";
  press({ButtonB});
  open(PLAYED);
  EXPECT_TRUE(shows(words));
}

TEST_F(GameDetailTest, FromTheVotesDownOneComesBackToTheButtons) {
  open(PLAYED);
  press({DPadRight, DPadUp, DPadDown});
  EXPECT_TRUE(isSelected("Favorited"));
  press({ButtonB});

  std::string story = "It rained.";
  for (int i = 0; i < 100; ++i) story += " And then the storm came back.";
  site.world.games.at("3030").description = story;
  open(NEW);
  press({DPadUp, DPadUp});
  EXPECT_TRUE(isSelected("You must play this game before you can vote on it."));
  press({DPadDown});
  EXPECT_TRUE(isSelected(story.c_str()));
  press({DPadDown});
  EXPECT_TRUE(isSelected("Favorite"));
}

TEST_F(GameDetailTest, ALongDescriptionLeadsUpToTheRaisedThumb) {
  std::string& story = site.world.games.at("3001").description;
  for (int i = 0; i < 100; ++i) story += " And then the storm came back.";
  open(PLAYED);
  press({DPadRight, DPadUp, DPadUp, ButtonA});
  EXPECT_TRUE(shows("Liked"));
}

TEST_F(GameDetailTest, AVoteWhoseAnswerIsLostIsWhatTheSiteSays) {
  open(PLAYED);
  const std::int64_t before = site.world.games.at("3001").upVotes;
  rig.answer("POST", "*voting/vote*", {httpReply(HttpProblem::TimedOut)}, 1);
  press({DPadRight, DPadUp, ButtonA});
  EXPECT_FALSE(shows("Liked"));
  rig.advance(6);  // a busy site may do it late
  EXPECT_TRUE(shows("An Error Occurred"));
  press({ButtonA});

  rig.answer("POST", "*voting/vote*", {httpReply(HttpProblem::TimedOut)}, 1);
  site.answerAs("1001", {.method = "POST",
                         .url = "https://www.kivora.example/voting/vote?assetId=2001&vote=true",
                         .authenticated = true});  // done, and nobody hears of it
  press({ButtonA});
  EXPECT_TRUE(shows("Liked"));
  EXPECT_EQ(site.world.games.at("3001").upVotes, before + 1);
}

TEST_F(GameDetailTest, MustBePlayedBeforeAVote) {
  open(NEW);
  press({DPadUp});
  EXPECT_TRUE(isSelected("You must play this game before you can vote on it."));
  EXPECT_FALSE(showsVotes());
  shell::sessionSignals().joined.fire("2001", true);
  rig.advance(0.5);
  EXPECT_TRUE(showsVotes());
  press({ButtonA});
  EXPECT_FALSE(shows("You must play this game before you can vote on it."));
}

TEST_F(GameDetailTest, VotingOpensThoughTheConsoleAnswersAtOnce) {
  open(NEW);
  const auto question = shell::ask(around.store, {.buttons = {"Shell.OkWord"}});
  rig.advance(0.5);
  question.andThen([](const auto&) { shell::sessionSignals().joined.fire("2030", true); });
  press({ButtonA, DPadUp});
  EXPECT_FALSE(shows("You must play this game before you can vote on it."));
}

TEST_F(GameDetailTest, ShowsItsBadgesAndReturnsToThem) {
  open(NEW);
  press({DPadUp, DPadRight, DPadRight});
  EXPECT_TRUE(isSelected("Never Said Boo"));
  press({ButtonA});
  EXPECT_TRUE(shows("Finished a whole week without frightening a single ghost."));
  press({ButtonB, DPadDown, DPadRight, DPadDown});
  const ObjectRef more = rig.engine().selection().get();
  press({ButtonA});
  EXPECT_EQ(top(), shell::Screen::Badges);
  EXPECT_TRUE(isSelected("Never Said Boo"));
  EXPECT_TRUE(shows("Hotel for Shy Ghosts"));  // the way back
  press({DPadRight, DPadRight, ButtonB});
  EXPECT_EQ(top(), shell::Screen::GameDetail);
  EXPECT_EQ(rig.engine().selection().get(), more);
}

TEST_F(GameDetailTest, LeadsRoundItsPictures) {
  open(PLAYED);
  press({DPadUp, DPadRight, DPadRight});
  press({ButtonA});
  EXPECT_TRUE(shows("1/6"));
  press({DPadLeft});
  EXPECT_TRUE(shows("6/6"));
  press({DPadRight, DPadRight});
  EXPECT_TRUE(shows("2/6"));
  press({ButtonB});
  EXPECT_EQ(top(), shell::Screen::GameDetail);
  around.analytics.EventStream.releaseKVREventStream();
  std::vector<std::string> told;
  for (const auto& entry : rig.analytics()) {
    if (entry.name == "Widget" && entry.fields.at("WidgetName") == "ImageOverlay")
      told.push_back(entry.fields.at("Status") + " " + entry.fields.at("Selected"));
  }
  EXPECT_EQ(told, (std::vector<std::string>{"Show 1/6", "Focus 1/6", "Close 2/6"}));
}

TEST_F(GameDetailTest, IsReportedOnlyByWhoMeansIt) {
  const auto reports = [this] {
    return std::ranges::count_if(rig.requests(), [](const engine::WebRequest& one) {
      return one.url.ends_with("moderation/reportabuse") &&
             one.body == R"({"reportingItemTypeName":"Asset","reportingItemId":"2001","reportCategoryId":"7",)"
                         R"("comment":"Game reported from the Xbox App."})";
    });
  };
  open(PLAYED);
  press({DPadUp, DPadRight, DPadRight, DPadRight, ButtonA});
  EXPECT_TRUE(isSelected("Cancel"));
  press({ButtonA});
  EXPECT_EQ(reports(), 0);
  press({ButtonA, DPadLeft, ButtonA});
  EXPECT_EQ(reports(), 1);
  EXPECT_EQ(top(), shell::Screen::GameDetail);
}

TEST_F(GameDetailTest, StandsWhenNothingIsKnown) {
  rig.answer("GET", "*", 500, "");
  open(PLAYED);
  rig.advance(20);
  EXPECT_TRUE(isSelected("Play"));
  EXPECT_TRUE(shows("More Details"));
  EXPECT_FALSE(shows("Game Images"));
  press({DPadRight, DPadUp, ButtonB});
  EXPECT_TRUE(around.store.state()[shell::slices::Screens].empty());
}

TEST_F(GameDetailTest, CallsAGameNoFavouriteBeforeItKnows) {
  const std::size_t before = site.world.people.at("1001").favorites.size();
  site.delay = 3;
  around.store.dispatch(
      shell::actions::OpenScreen{{.screen = shell::Screen::GameDetail, .placeId = PLAYED}});  // which is one
  rig.advance(0.5);
  EXPECT_FALSE(shows("Favorite"));
  press({DPadRight, ButtonA});
  rig.advance(6);
  EXPECT_TRUE(shows("Favorited"));
  EXPECT_EQ(site.world.people.at("1001").favorites.size(), before);
  const double width = rig.engine().selection().get()->get(SizeOnScreen).x;
  press({ButtonA});
  EXPECT_TRUE(shows("Favorite"));
  EXPECT_EQ(rig.engine().selection().get()->get(SizeOnScreen).x, width);
}

}  // namespace
