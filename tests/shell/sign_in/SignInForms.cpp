#include "tests/shell/ShellFixture.h"

namespace {

using site::ConsoleAccount;

class SignInFormsTest : public ShellTest {
 protected:
  SignInFormsTest() { start(); }
  void type(const std::string& text) {  // into the selected field
    console.answers["keyboard"] = text;
    press(KeyCode::ButtonA);
  }
  void submitUnheard(const char* call) {  // the answer gets lost, and the next press finds it done
    console.answers[call] = Json();
    press(KeyCode::ButtonA);
    EXPECT_TRUE(shows("OK"));
    press(KeyCode::ButtonA);
    console.account = ConsoleAccount::Linked;
    press(KeyCode::ButtonA, 2);
    EXPECT_TRUE(shows("Avatar"));
  }
};

TEST_F(SignInFormsTest, SomebodyNewMakesAnAccount) {
  console.account = ConsoleAccount::New;
  press(KeyCode::ButtonA);
  EXPECT_TRUE(selected().starts_with("Play as "));
  press(KeyCode::ButtonA);
  ASSERT_TRUE(shows("Terms of Use"));
  press(KeyCode::DPadDown);
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);  // without anything typed
  EXPECT_TRUE(shows("OK"));
  press(KeyCode::ButtonA);
  press(KeyCode::DPadUp);
  press(KeyCode::DPadUp);
  type("no spaces please");
  EXPECT_TRUE(shows("Invalid Username"));
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "no spaces please");
  type("amber_otter");
  EXPECT_TRUE(selected().starts_with("Password"));
  type("swordfish-42");
  EXPECT_EQ(selected(), "Sign Up");
  EXPECT_TRUE(shows("************"));
  press(KeyCode::ButtonA, 2);
  EXPECT_TRUE(shows("Avatar"));
  EXPECT_EQ(timesAsked("signUp amber_otter"), 1);
  for (const engine::WebRequest& request : rig.requests()) EXPECT_EQ(request.url.find("swordfish"), std::string::npos);
  for (const std::string& call : console.calls) EXPECT_EQ(call.find("swordfish"), std::string::npos);
}

TEST_F(SignInFormsTest, AnAccountIsLinked) {
  console.account = ConsoleAccount::New;
  press(KeyCode::ButtonA);
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);
  ASSERT_TRUE(shows("Link Account"));
  type(site.world.people.at("1001").name);
  type("keep-the-light");
  EXPECT_EQ(selected(), "Sign In");
  console.answers["link"] = 11;
  console.delay = 0.5;
  press(KeyCode::ButtonA, 0.2);
  press(KeyCode::ButtonB, 0.1);  // not now
  rig.advance(1);
  EXPECT_TRUE(shows("OK"));
  press(KeyCode::ButtonA);
  EXPECT_EQ(selected(), "Sign In");
  console.answers.clear();
  press(KeyCode::ButtonA, 3);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInFormsTest, WhoIsLinkedButCouldNotLogInTriesAgain) {
  constexpr int LINKED_ALREADY = 12;
  console.account = ConsoleAccount::New;
  press({KeyCode::ButtonA, KeyCode::DPadDown, KeyCode::ButtonA});
  type(site.world.people.at("1001").name);
  type("keep-the-light");
  console.answers["logInRecord"] = Json();
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Authentication Error"));
  press(KeyCode::ButtonA);
  console.answers = {{"link", LINKED_ALREADY}};
  press(KeyCode::ButtonA, 2);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInFormsTest, WhoWasLinkedWithoutHearingOfItGoesOn) {
  console.account = ConsoleAccount::New;
  press({KeyCode::ButtonA, KeyCode::DPadDown, KeyCode::ButtonA});
  type(site.world.people.at("1001").name);
  type("keep-the-light");
  submitUnheard("link");
}

TEST_F(SignInFormsTest, WhoLeavesTheFormMakesNoAccount) {
  console.account = ConsoleAccount::New;
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA);
  const auto answer = rig.hold("GET", "*is-username-valid*", httpReply(200, R"({"isValid":true,"errorMessage":""})"));
  type("amber_otter");
  press(KeyCode::DPadDown);
  type("swordfish-42");
  press(KeyCode::ButtonA);  // waits for the name's verdict
  press(KeyCode::ButtonB);
  answer();
  rig.advance(2);
  EXPECT_EQ(timesAsked("signUp"), 0);
  EXPECT_TRUE(selected().starts_with("Play as "));
}

TEST_F(SignInFormsTest, NothingOfAFormOutlivesItsUser) {
  console.account = ConsoleAccount::New;
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA);
  console.delay = 2;
  type("swordfish-42");  // the keyboard is still open
  console.fire("signedOut", {Json(6)});
  rig.advance(3);
  EXPECT_TRUE(shows(" to Start"));
  EXPECT_FALSE(shows("swordfish-42"));
  for (const engine::WebRequest& request : rig.requests()) EXPECT_EQ(request.url.find("swordfish"), std::string::npos);
}

TEST_F(SignInFormsTest, AnAccountWithoutPasswordGetsOne) {
  console.account = ConsoleAccount::WithoutPassword;
  press(KeyCode::ButtonA);
  ASSERT_TRUE(shows("Set Username and Password"));
  type("amber_otter");
  type("swordfish-42");
  press(KeyCode::ButtonA, 2);
  EXPECT_EQ(timesAsked("setCredentials amber_otter"), 1);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInFormsTest, WhoGotAPasswordWithoutHearingOfItGoesOn) {
  console.account = ConsoleAccount::WithoutPassword;
  press(KeyCode::ButtonA);
  type("amber_otter");
  type("swordfish-42");
  submitUnheard("setCredentials");
}

TEST_F(SignInFormsTest, TheChoiceLeadsBackToTheStart) {
  console.account = ConsoleAccount::New;
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonB);
  EXPECT_TRUE(shows(" to Start"));
  EXPECT_FALSE(shows("OK"));
}

TEST_F(SignInFormsTest, DuringMaintenanceTheConsoleIsLeftAlone) {
  console.answers["hasLinked"] = 19;
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA);
  console.answers.clear();
  console.calls.clear();
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Maintenance"));
  EXPECT_EQ(timesAsked("hasLinked"), 0);
  press(KeyCode::ButtonA);
  rig.advance(15);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
}

}  // namespace
