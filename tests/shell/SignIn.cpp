#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/account/slices.h"
#include "engine/Rig.h"
#include "shell/Shell.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace {

using site::StandInConsole;

class SignInTest : public testing::Test {
 protected:
  SignInTest() {
    rig.host().device.kind = engine::Platform::XboxOne;
    program = shell::start(rig.engine());
    rig.advance(0.2);
  }
  bool shows(const char* text) { return static_cast<bool>(rig.findText(text)); }
  void press(KeyCode button) {
    rig.pad(button);
    rig.advance(0.7);
  }

  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  StandInConsole console{site.world, rig.host().console};
  std::shared_ptr<void> program;
};

TEST_F(SignInTest, LeadsToTheHubAndBack) {
  EXPECT_TRUE(shows("to Start"));
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
  press(KeyCode::DPadDown);
  press(KeyCode::ButtonA);  // asks before it buys
  EXPECT_TRUE(shows("Confirm"));
  rig.host().console.user->signedOut.fire(3);
  rig.advance(0.7);
  EXPECT_TRUE(shows("OK"));
  EXPECT_FALSE(shows("Avatar"));
  press(KeyCode::ButtonA);
  EXPECT_FALSE(shows("OK"));
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
}

TEST_F(SignInTest, SaysWhyNot) {
  console.answers["logIn"] = 14;
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("OK"));
  press(KeyCode::ButtonB);
  console.answers.clear();
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Avatar"));
}

}  // namespace
