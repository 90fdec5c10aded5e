#include "common/configuration/Settings.h"
#include "tests/shell/ShellFixture.h"

namespace {

class CrossingTest : public ShellTest {
 protected:
  void signOut() {
    console.fire("signedOut", {Json(6)});
    rig.advance(0.5);
  }
};

// Somebody leaves in the middle of something, with answers still on their way.
TEST_F(CrossingTest, NothingOfOneUserReachesTheNext) {
  using enum KeyCode;
  struct Flow {
    const char* name;
    std::vector<KeyCode> way;
    const char* late;  // the console's call that is under way
  };
  const std::vector<Flow> FLOWS = {
      {"a purchase", {ButtonB, ButtonR1, ButtonR1, ButtonR1, ButtonR1, DPadDown, ButtonA, ButtonA}, "buy"},
      {"a question", {ButtonB, ButtonR1, ButtonR1, ButtonR1, ButtonR1, DPadDown, ButtonA}, ""},
      {"cross-play", {ButtonX, ButtonA, DPadRight, ButtonA, DPadRight, ButtonA}, ""},
      {"the edges", {ButtonX, DPadRight, DPadRight, ButtonA}, ""},
      {"help", {ButtonX, DPadRight, DPadRight, DPadRight, ButtonA}, "showHelp"}};
  start();
  for (const Flow& flow : FLOWS) {
    SCOPED_TRACE(flow.name);
    console.calls.clear();
    press(ButtonA, 1);
    ASSERT_TRUE(shows("Avatar"));
    for (std::size_t step = 0; step < flow.way.size(); ++step) {
      if (step + 1 == flow.way.size()) console.delay = 3;
      press(flow.way[step]);
    }
    EXPECT_EQ(timesAsked(flow.late) > 0, true);
    signOut();
    console.delay = 0;
    EXPECT_TRUE(shows(" to Start"));
    console.calls.clear();
    press(ButtonA, 5);  // the next one, while the old answers arrive
    EXPECT_TRUE(shows("Avatar"));
    EXPECT_FALSE(shows("OK"));
    EXPECT_EQ(timesAsked("registerUser"), 1);
    signOut();
    EXPECT_EQ(rig.host().players.local.get()->id, "0");
  }
}

// Some presses still find the old screens.
TEST_F(CrossingTest, NoScreenOpensForNobody) {
  using enum KeyCode;
  const std::vector<std::vector<KeyCode>> WAYS = {{DPadRight},                                          // a game
                                                  {DPadRight, ButtonA},                                 // "Play"
                                                  {DPadRight, ButtonA, DPadUp, DPadRight, DPadRight}};  // a picture
  start();
  for (const auto& way : WAYS) {
    for (int frames = 0; frames < 2; ++frames) {
      press(ButtonA, 2);
      for (const KeyCode button : way) press(button);
      console.fire("signedOut", {Json(6)});
      rig.advance(frames / 60.0);
      rig.pad(ButtonA);
      rig.advance(1);
      EXPECT_TRUE(shows(" to Start") || shows("Avatar")) << way.size() << ", " << frames;
      if (shows("Avatar")) signOut();  // the start screen has heard it
    }
  }
  for (const auto& request : rig.requests()) EXPECT_EQ(request.url.find("users//"), std::string::npos);
}

TEST_F(CrossingTest, TheOlderWaysInLeadToTheHubToo) {
  settings::set("XboxAppBridgeRewrite3", "false");
  settings::set("XboxUseNewValidUsernameCheck2", "false");
  signIn();
  EXPECT_TRUE(shows("Avatar"));
  EXPECT_EQ(timesAsked("logInRecord"), 0);
  signOut();
  console.account = site::ConsoleAccount::New;
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA);
  console.answers["keyboard"] = "amber_otter";
  press(KeyCode::ButtonA);
  EXPECT_TRUE(selected().starts_with("Password"));
}

TEST_F(CrossingTest, TwoPressesInOneFrameOpenOneScreen) {
  start();
  press(KeyCode::ButtonA, 2);
  rig.pad(KeyCode::ButtonX);
  press(KeyCode::ButtonX);
  EXPECT_TRUE(shows("Version: 2.4.10.3"));
  press(KeyCode::ButtonB);
  EXPECT_FALSE(shows("Version: 2.4.10.3"));
}

}  // namespace
