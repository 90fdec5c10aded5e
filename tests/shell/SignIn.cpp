#include "common/account/slices.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "tests/shell/ShellFixture.h"

namespace {

using site::ConsoleAccount;

std::vector<std::string> served;  // who came and went

struct Watch {
  explicit Watch(const Session& session) : user(session.userId()) { served.push_back("+" + user); }
  ~Watch() { served.push_back("-" + user); }
  Watch(const Watch&) = delete;
  Watch& operator=(const Watch&) = delete;
  const std::string user;
};
const WhileSignedIn WATCH{Program::Shell,
                          [](Session& session) -> std::shared_ptr<void> { return std::make_shared<Watch>(session); }};

class SignInTest : public ShellTest {
 protected:
  SignInTest() {
    served.clear();
    start();
  }
  std::vector<std::string> sounds() {
    std::vector<std::string> names;
    for (const std::string& address : heard) names.push_back(address.substr(address.rfind('/') + 1));
    heard.clear();
    return names;
  }

  std::vector<std::string> heard;
  Connection hearing =
      rig.host().sounds.played.connect([this](const auto& playing) { heard.push_back(playing->sound.address); });
};

TEST_F(SignInTest, LeadsToTheHubAndBack) {
  EXPECT_TRUE(shows(" to Start"));
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
  EXPECT_EQ(served, std::vector<std::string>{"+1001"});
  sounds();
  press(KeyCode::DPadDown);
  EXPECT_EQ(sounds(), std::vector<std::string>{"MoveSelection.mp3"});
  press(KeyCode::ButtonB);
  sounds();
  rig.pad(KeyCode::ButtonA, true, 1);
  rig.advance(0.2);
  EXPECT_EQ(sounds(), std::vector<std::string>{"ButtonPress.mp3"});  // a tab sounds as it looks
  rig.pad(KeyCode::ButtonA, false, 1);
  rig.advance(0.7);
  press(KeyCode::ButtonB);
  sounds();
  press(KeyCode::ButtonA);
  EXPECT_EQ(sounds().front(), "ButtonPress.mp3");  // however quickly
  console.answers["showParty"] = Json();           // it fails
  while (!shows("Snap Party App")) press(KeyCode::ButtonR1);
  sounds();
  press(KeyCode::ButtonX);
  EXPECT_TRUE(shows("An Error Occurred"));
  EXPECT_EQ(sounds(), std::vector<std::string>{"Error.mp3"});
  console.fire("signedOut", {Json(3)});
  rig.advance(0.7);
  EXPECT_EQ(served, (std::vector<std::string>{"+1001", "-1001"}));
  EXPECT_TRUE(shows("OK"));
  EXPECT_FALSE(shows("Avatar"));
  press(KeyCode::ButtonA);
  EXPECT_FALSE(shows("OK"));
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInTest, SaysWhyNot) {
  console.fire("gameJoined", {Json(12), Json("2001")});  // somebody was invited
  rig.advance(0.5);
  EXPECT_TRUE(shows("Unable to Join"));
  EXPECT_TRUE(shows("OK"));  // there are no settings to go to
  press(KeyCode::ButtonB);
  console.answers["logInRecord"] = 14;
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("OK"));
  press(KeyCode::ButtonB);
  console.answers["logInRecord"] = Json();  // no answer at all
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Authentication Error"));
  press(KeyCode::ButtonB);
  console.answers = {{"registerUser", 1}};
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("OK"));
  press(KeyCode::ButtonB);
  console.answers.clear();
  EXPECT_TRUE(served.empty());
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
  int errors = 0;
  for (const auto& entry : rig.analytics()) errors += entry.name.starts_with("Xbox-Error-") ? 1 : 0;
  EXPECT_EQ(errors, 4);
}

TEST_F(SignInTest, WhoLeavesBeforeTheAnswerIsNotSignedIn) {
  console.delay = 1;
  press(KeyCode::ButtonA);
  console.fire("signedOut", {Json(6)});
  rig.advance(5);
  EXPECT_TRUE(served.empty());
  EXPECT_TRUE(shows(" to Start"));
  press(KeyCode::ButtonA);
  rig.advance(5);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInTest, AnAccountCanBeChosenFirst) {
  console.answers["pickAccount"] = 1;  // nobody
  press(KeyCode::ButtonX);
  EXPECT_TRUE(shows(" to Start"));
  console.answers["pickAccount"] = 0;
  press(KeyCode::ButtonX);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInTest, TheSitesPhoneAddressLeadsToTheSameServices) {
  rig.engine().web().setSiteAddress("https://m.kivora.example/");
  press(KeyCode::ButtonA);
  rig.advance(3);
  EXPECT_THAT(rig.unexpectedRequests(), testing::IsEmpty());
}

}  // namespace
