#include "shell/account/ControllerWatch.h"

#include "common/program/Surroundings.h"
#include "shell/account/actions.h"
#include "shell/screens/slices.h"
#include "tests/shell/ShellFixture.h"

namespace {

class ControllerWatchTest : public ShellTest {
 protected:
  void tell(const char* signal, const Json::List& arguments = {}) {
    console.fire(signal, arguments);
    rig.advance(0.5);
  }
  int reports() {
    return static_cast<int>(std::ranges::count_if(
        rig.requests(), [](const auto& one) { return one.url.find("register-app-presence") != std::string::npos; }));
  }
};

TEST_F(ControllerWatchTest, NothingCanBeDoneWithoutTheController) {
  start();
  console.delay = 1;
  press(KeyCode::ButtonA, 1.5);
  tell("gamepadRemoved");
  rig.advance(3);
  console.delay = 0;
  EXPECT_TRUE(shows("Home"));  // the sign-in has gone on below
  rig.host().memory.set("ActiveGamepadConnected", "false");
  EXPECT_TRUE(shows("Controller Disconnected"));
  press(KeyCode::ButtonB);
  press(KeyCode::ButtonX);
  EXPECT_TRUE(shows("Controller Disconnected"));
  tell("gamepadAdded");
  EXPECT_FALSE(shows("Controller Disconnected"));
  tell("gamepadRemoved");
  EXPECT_TRUE(shows("Controller Disconnected"));
  tell("signedOut", {Json(6)});
  EXPECT_FALSE(shows("Controller Disconnected"));
  tell("gamepadAdded");
  EXPECT_TRUE(shows(" to Start"));
}

TEST_F(ControllerWatchTest, TheSiteHearsOfWhoIsThere) {
  signIn();
  EXPECT_EQ(reports(), 1);
  rig.advance(130);
  const int quiet = reports();
  press(KeyCode::DPadRight);
  rig.advance(60);
  EXPECT_EQ(reports(), quiet + 1);
  tell("viewChanged", {Json(1)});
  press(KeyCode::DPadLeft);
  rig.advance(130);
  EXPECT_EQ(reports(), quiet + 1);  // a game has the screen
  tell("viewChanged", {Json(0)});
  EXPECT_EQ(reports(), quiet + 2);
}

TEST_F(ControllerWatchTest, IsToldOnceAndOnlyOfSomebody) {
  start();
  rig.pad(KeyCode::DPadUp);
  rig.step();
  tell("gamepadRemoved");
  EXPECT_FALSE(shows("Controller Disconnected"));  // nobody has come yet
  press(KeyCode::ButtonA, 1);
  console.fire("gamepadRemoved", {});
  rig.host().memory.set("ActiveGamepadConnected", "false");
  tell("gamepadRemoved");
  EXPECT_TRUE(shows("Controller Disconnected"));
  EXPECT_EQ(std::ranges::count(rig.analytics(), "Xbox-Alert-201", &engine::AnalyticsService::Entry::name), 1);
  tell("gamepadAdded");
  EXPECT_FALSE(shows("Controller Disconnected"));
}

TEST(ControllerWatch, LooksForTheControllerWhenAsked) {
  site::Site site;
  Rig rig({.site = site.responder()});
  site::StandInConsole console{site, rig.host().console};
  Surroundings around;
  around.store.dispatch(shell::actions::SetGamer{"MiraStone", "1"});
  shell::ControllerWatch watch(around.store);
  rig.pad(KeyCode::ButtonA);
  rig.step();
  const auto open = [&] {
    watch.checkUserConnected();
    return around.store.state()[shell::slices::Screens].size();
  };
  EXPECT_EQ(open(), 0U);
  rig.engine().input().gamepads.set({});
  const auto bridge = std::exchange(rig.host().console.bridge, nullptr);
  EXPECT_EQ(open(), 0U) << "nobody would tell that it is back";
  rig.host().console.bridge = bridge;
  EXPECT_EQ(open(), 1U);
}

}  // namespace
