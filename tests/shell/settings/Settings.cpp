#include "shell/look/stickCurve.h"
#include "tests/shell/ShellFixture.h"

namespace {

class SettingsTest : public ShellTest {
 protected:
  void open() {
    signIn();
    press(KeyCode::ButtonX);
    ASSERT_TRUE(shows("Version: 2.4.10.3"));
  }
  Vector2 edges() { return rig.host().screen.overscan.get(); }
};

TEST_F(SettingsTest, LeadOnAndBack) {
  open();
  EXPECT_EQ(selected(), "Account");
  press(KeyCode::DPadRight);
  press(KeyCode::DPadRight);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_EQ(timesAsked("showHelp"), 1);
  EXPECT_EQ(selected(), "Help");
  EXPECT_EQ(timesAsked("saveSettings"), 0);
  press(KeyCode::ButtonB);
  EXPECT_EQ(timesAsked("saveSettings"), 1);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SettingsTest, FitThePictureToTheTelevision) {
  rig.host().screen.overscan.set({0.95, 0.8});
  open();
  press(KeyCode::DPadRight);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_EQ(rig.find("Edges/Line").get(SizeOnScreen).x, 0.95 * 1920 + 2);  // of the whole picture, to judge by
  press(KeyCode::DPadLeft);
  press(KeyCode::ButtonA);
  EXPECT_NEAR(edges().x, 0.95 - 2.0 / 1920, 1e-9);
  EXPECT_EQ(edges().y, 0.85);
  EXPECT_EQ(selected(), "Adjust Screen");
  press(KeyCode::ButtonA);
  rig.stick(2, {-1, 0});
  rig.advance(1);
  press(KeyCode::ButtonX);  // with the stick still held
  rig.stick(2, {1, 0});
  rig.advance(1);
  rig.stick(2, {0, 0});
  press(KeyCode::ButtonA);
  EXPECT_GT(edges().x, 0.94);
  EXPECT_EQ(edges().y, 0.9);
}

TEST_F(SettingsTest, EdgesThatNobodyHasAcceptedAreNotKept) {
  rig.host().screen.overscan.set({0.95, 0.9});
  open();
  press(KeyCode::DPadRight);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  press(KeyCode::DPadLeft);
  const Connection saving = rig.host().screen.overscan.changed.connect([] { ADD_FAILURE() << "They were changed"; });
  console.fire("signedOut", {Json(6)});
  rig.advance(0.5);
  EXPECT_EQ(timesAsked("saveSettings"), 1);
  EXPECT_EQ(edges(), (Vector2{0.95, 0.9}));
}

TEST_F(SettingsTest, SticksHaveFineStepsBeforeLargeOnes) {
  for (const auto& [stick, meant] : {std::pair{0.0, 0.0}, {1.0 / 6, 0.0}, {0.25, 0.18}, {0.5, 0.45}, {1.0, 1.0}}) {
    EXPECT_NEAR(shell::stickCurve({stick, -stick}, 0.2).x, meant, 0.005);
    EXPECT_NEAR(shell::stickCurve({stick, -stick}, 0.2).y, -meant, 0.005);
  }
}

TEST_F(SettingsTest, AnAccountCanBeUnlinked) {
  open();
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Unlink Gamertag");
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Cancel");
  press(KeyCode::ButtonA);
  EXPECT_EQ(timesAsked("unlink"), 0);
  console.answers["unlink"] = -1;
  press(KeyCode::ButtonA);
  press(KeyCode::DPadLeft);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Authentication Error"));
  press(KeyCode::ButtonA);
  console.answers.clear();
  press(KeyCode::ButtonA);
  press(KeyCode::DPadLeft);
  press(KeyCode::ButtonA, 2);
  EXPECT_TRUE(shows("Account Unlinked"));
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(selected().starts_with("Play as "));
}

TEST_F(SettingsTest, WhoLeavesWhileUnlinkingStaysLinked) {
  open();
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA);
  press(KeyCode::DPadLeft);
  console.delay = 2;
  press(KeyCode::ButtonA);
  console.fire("signedOut", {Json(6)});
  rig.advance(0.5);
  console.delay = 0;
  press(KeyCode::ButtonA, 4);
  EXPECT_EQ(console.account, site::ConsoleAccount::Linked);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SettingsTest, CrossPlayIsTurnedOffOnlyAfterAQuestion) {
  open();
  press(KeyCode::ButtonA);
  press(KeyCode::DPadRight);
  EXPECT_EQ(selected(), "Enabled (Recommended)");
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Keep Enabled");
  press(KeyCode::ButtonB);
  EXPECT_EQ(selected(), "Enabled (Recommended)");
  rig.answer("POST", "*CrossPlayStatus*", 200, R"({"success":false})");
  press(KeyCode::ButtonA);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("An Error Occurred"));
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Enabled (Recommended)");
  rig.answer("POST", "*CrossPlayStatus*", 200, R"({"success":true})");
  press(KeyCode::ButtonA);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Disabled");
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Cross-Platform Play Enabled"));
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Enabled (Recommended)");
}

TEST_F(SettingsTest, WhatTheConsoleBlocksCanBeChangedThere) {
  console.answers["privilege"] = "Restricted";
  open();
  press(KeyCode::ButtonA);
  press(KeyCode::DPadRight);
  press(KeyCode::DPadDown);
  EXPECT_EQ(selected(), "Multiplayer: Blocked");
  press(KeyCode::ButtonA);
  EXPECT_EQ(timesAsked("openAddress ms-settings://CustomizePrivacyMultiplayer"), 1);
  console.answers["privilege"] = "NoIssue";
  console.fire("unconstrained", {});
  rig.advance(0.5);
  EXPECT_TRUE(shows("Multiplayer: Allowed"));
  EXPECT_EQ(selected(), "Enabled (Recommended)");
}

TEST_F(SettingsTest, WhatTheConsoleDidNotTellIsAskedAgain) {
  console.answers["privilege"] = Json();
  open();
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Multiplayer: Error"));
  console.answers.clear();
  rig.advance(10);
  EXPECT_TRUE(shows("Multiplayer: Allowed"));
}

TEST_F(SettingsTest, AnErrorLeadsToWhatHasCausedIt) {
  rig.host().screen.overscan.set({0.9, 0.9});
  for (const auto& [blocked, error] : {std::pair{"Multiplayer: Blocked", 12}, {"Shared Content: Blocked", 15}}) {
    console.answers.clear();
    program = nullptr;
    start();
    press(KeyCode::ButtonA, 1);
    console.answers["privilege"] = "Restricted";  // somebody has changed it elsewhere
    console.fire("gameJoined", {Json(error), Json("2001")});
    rig.advance(0.5);
    EXPECT_EQ(selected(), "Go to Settings");
    press(KeyCode::ButtonA);
    EXPECT_EQ(selected(), blocked);
  }
}

TEST_F(SettingsTest, CrossPlayIsLoadingUntilTheSiteHasSaidWhatHolds) {
  open();
  press(KeyCode::ButtonA);
  press(KeyCode::DPadRight);
  rig.answer("POST", "*CrossPlayStatus*", {httpReply(HttpProblem::TimedOut)}, 1);
  rig.answer("GET", "*CrossPlayStatus*", {httpReply(200, "{}"), httpReply(200, R"({"isEnabled":false})")}, 2);
  press(KeyCode::ButtonA);
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Loading...");
  press(KeyCode::ButtonA);  // means nothing yet
  rig.advance(2);
  EXPECT_EQ(selected(), "Disabled");

  engine::after(1, rig.hold("POST", "*CrossPlayStatus*", httpReply(200, R"({"success":false})")));
  press(KeyCode::ButtonA, 0.1);
  press(KeyCode::ButtonB);
  rig.advance(2);
  EXPECT_TRUE(shows("An Error Occurred"));  // wherever they are by then
}

}  // namespace
