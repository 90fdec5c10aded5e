#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/panels/ask.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"
#include "site/Site.h"

namespace {

using shell::Screen;

class ScreensTest : public testing::Test {
 protected:
  ScreensTest() {
    rig.host().device.kind = engine::Platform::XboxOne;
    around.session.begin(site.world.userId);
  }
  void open(Screen screen) { around.store.dispatch(shell::actions::OpenScreen{{.screen = screen}}); }
  std::string open() {
    std::string names;
    for (const shell::OpenScreen& one : around.store.state()[shell::slices::Screens])
      names += std::string(toText(one.route->screen)) + " ";
    return names;
  }
  std::string told() {  // the reports since the last call
    rig.advance(0.1);
    around.analytics.EventStream.releaseKVREventStream();
    std::string all;
    for (; _read < rig.analytics().size(); ++_read) {
      const auto& entry = rig.analytics()[_read];
      if (entry.name == "Widget") all += entry.fields.at("WidgetName") + " " + entry.fields.at("Status") + ", ";
    }
    return all;
  }
  std::size_t _read = 0;
  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  Surroundings around{vuxel::make<shell::ScreenStack>({})};
};

TEST_F(ScreensTest, AreToldAsTheyComeAndGo) {
  open(Screen::Start);
  EXPECT_EQ(told(), "EngagementScreen Show, EngagementScreen Focus, ");
  open(Screen::Hub);
  EXPECT_EQ(told(), "HomePane Select, AppHub Show, HomePane Focus, ");
  std::optional<std::optional<int>> answer;
  shell::ask(around.store, {.title = "Really?", .buttons = {"Yes", "No"}}).andThen([&](const auto& button) {
    answer = button;
  });
  EXPECT_EQ(told(), "BaseOverlay Show, BaseOverlay Focus, ");
  open(Screen::Settings);  // below the panel
  EXPECT_EQ(open(), "Panel Settings Hub Start ");
  EXPECT_EQ(told(), "BaseOverlay Focus, ");
  rig.pad(KeyCode::ButtonB);
  EXPECT_EQ(told(), "BaseOverlay Close, SettingsScreen Focus, ");
  ASSERT_TRUE(answer);
  EXPECT_EQ(*answer, std::nullopt);
  rig.pad(KeyCode::ButtonB);
  EXPECT_EQ(told(), "SettingsScreen Close, HomePane Show, HomePane Focus, ");
}

TEST_F(ScreensTest, APanelThatIsSweptAwayAnswers) {
  open(Screen::Hub);
  int answers = 0;
  const auto ask = [&] {
    shell::ask(around.store, {.title = "Really?", .buttons = {"Yes", "No"}}).andThen([&](const auto& button) {
      EXPECT_FALSE(button);
      ++answers;
    });
  };
  ask();
  rig.advance(0.1);
  around.store.dispatch(shell::actions::CloseScreensAbove{Screen::Hub});
  rig.advance(0.1);
  EXPECT_EQ(answers, 1);
  ask();  // never drawn
  around.store.reset({});
  open(Screen::Start);
  rig.advance(0.1);
  EXPECT_EQ(answers, 2);
  EXPECT_EQ(open(), "Start ");
}

TEST_F(ScreensTest, APanelTakesTheMouseFromWhatLiesBelow) {
  open(Screen::Settings);
  rig.advance(1);
  const Vector2 account = rig.findText("Account")->get(PositionOnScreen);
  (void)shell::ask(around.store, {.buttons = {"Yes"}});
  rig.advance(1);
  rig.click(account + Vector2{5, 5});
  rig.advance(1);
  EXPECT_EQ(open(), "Panel Settings ");
}

}  // namespace
