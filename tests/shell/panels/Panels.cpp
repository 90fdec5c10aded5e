#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/slices.h"

namespace {

using shell::PanelLook;

class PanelsTest : public testing::Test {
 protected:
  PanelsTest() { rig.host().device.kind = engine::Platform::XboxOne; }
  bool shows(const std::string& text) {
    rig.advance(0.5);
    return static_cast<bool>(rig.findText(text));
  }
  std::size_t open() const { return around.store.state()[shell::slices::Screens].size(); }

  Rig rig{{.viewport = {1920, 1080}}};
  Surroundings around{vuxel::make<shell::ScreenStack>({})};
};

TEST_F(PanelsTest, AnswerWithThePressedButton) {
  std::optional<int> answer;
  for (const PanelLook look : {PanelLook::Band, PanelLook::SideBar}) {
    shell::ask(around.store, {.title = "Shell.UnlinkTitle",
                              .buttons = {"Shell.OkWord", "Shell.CancelWord", "Shell.BuyWord"},
                              .firstButton = 1,
                              .look = look})
        .andThen([&](const auto& button) { answer = button; });
    EXPECT_TRUE(shows("Cancel"));
    rig.pad(look == PanelLook::Band ? KeyCode::DPadRight : KeyCode::DPadDown);
    rig.advance(0.1);
    rig.pad(KeyCode::ButtonA);
    EXPECT_FALSE(shows("Cancel"));
    EXPECT_EQ(answer, 2);
  }
}

TEST_F(PanelsTest, OneUnderAnotherIsNotClosedByTheSamePresses) {
  (void)shell::tell(around.store, shell::messages::UNLOCKED_GAMES);
  (void)shell::tell(around.store, shell::messages::BUY_PACKAGE);
  rig.advance(1);
  for (int press = 0; press < 2; ++press) {
    rig.pad(KeyCode::ButtonA);
    rig.advance(0.1);
  }
  rig.pad(KeyCode::ButtonA, true, 1);
  rig.advance(1);
  rig.pad(KeyCode::ButtonA, false, 1);
  rig.advance(0.5);
  EXPECT_EQ(open(), 1U) << "It was pressed too early, and held";
  rig.pad(KeyCode::ButtonA);
  rig.advance(0.5);
  EXPECT_EQ(open(), 0U);
}

TEST_F(PanelsTest, WithoutButtonsStayUntilTheirOpenerClosesThem) {
  std::shared_ptr<void> panel = shell::showPanel(
      around.store, {.text = "Shell.LoadingWord", .look = PanelLook::SideBar, .level = shell::Level::Controller});
  EXPECT_TRUE(shows("Loading..."));
  rig.pad(KeyCode::ButtonB);
  EXPECT_TRUE(shows("Loading..."));
  (void)shell::tell(around.store, shell::messages::UNLOCKED_GAMES);
  EXPECT_TRUE(shows("Loading..."));  // it lies above
  EXPECT_FALSE(shows("OK"));
  panel = nullptr;
  EXPECT_TRUE(shows("OK"));
}

TEST_F(PanelsTest, NobodyMustWaitUntilTheWorkHasEnded) {
  std::optional<Resolver<Done>> work;
  const std::pair<std::function<void()>, bool> ways[] = {{[&] { work->resolve({}); }, true},
                                                         {[&] { rig.pad(KeyCode::ButtonB); }, false},
                                                         {[&] { around.store.reset({}); }, false}};
  for (const auto& [end, hasEnded] : ways) {
    std::optional<bool> answer;
    shell::waitFor(around.store, Promise<Done>::create([&](const Resolver<Done>& resolver) { work = resolver; }))
        .andThen([&](bool told) { answer = told; });
    rig.advance(0.5);
    EXPECT_EQ(open(), 1U);
    EXPECT_FALSE(answer);
    end();
    rig.advance(0.5);
    EXPECT_EQ(open(), 0U);
    EXPECT_EQ(answer, hasEnded);
  }
}

TEST_F(PanelsTest, MessagesAreKnownByTheirNumbers) {
  EXPECT_EQ(shell::joinError(12).number, 113);
  EXPECT_EQ(shell::joinError(42).number, 112);
  EXPECT_EQ(shell::voteError("PlayGame").number, 202);
  EXPECT_EQ(shell::voteError("").number, 0);
  EXPECT_EQ(shell::accountError(17).number, 918);
  EXPECT_EQ(shell::accountError(25).number, 0);
  EXPECT_EQ(shell::signedOut(6), nullptr);
  EXPECT_EQ(shell::signedOut(7)->number, 1007);
  EXPECT_EQ(shell::signedOut(9)->number, 0);
  for (int result = -1; result < 21; ++result) {
    for (const shell::Message& message :
         {shell::joinError(result), shell::accountError(result), shell::registrationError(result),
          shell::signedOut(result) ? *shell::signedOut(result) : shell::messages::DEFAULT_ALERT}) {
      for (const std::string_view words : {message.title, message.text})
        EXPECT_NO_THROW((void)around.localization.Format("Shell." + std::string(words)));
    }
  }
}

TEST_F(PanelsTest, SettingsThatForbidAGameCanBeChanged) {
  around.store.dispatch(actions::SetLocalUserId{"1001"});
  (void)shell::tell(around.store, shell::joinError(12));
  EXPECT_TRUE(shows("Go to Settings"));
  bool namesNumber = false;
  for (const Rig::Shown& shown : rig.dump()) namesNumber |= shown.text.find("113") != std::string::npos;
  EXPECT_TRUE(namesNumber);
  rig.pad(KeyCode::ButtonA);
  rig.advance(0.1);
  ASSERT_EQ(open(), 1U);
  const shell::Route route = *around.store.state()[shell::slices::Screens].front().route;
  EXPECT_EQ(route.screen, shell::Screen::Account);
  EXPECT_EQ(route.error, 113);
}

TEST_F(PanelsTest, ScrollWhatOthersHaveWrittenAtLength) {
  std::string story;
  for (int i = 0; i < 60; ++i) story += "And then it rained again. ";
  (void)shell::ask(around.store, {.text = shell::Words::asTheyStand(story), .buttons = {"Shell.OkWord"}});
  EXPECT_TRUE(shows("OK"));
  const ObjectRef button = rig.engine().selection().get();
  rig.pad(KeyCode::DPadUp);
  rig.advance(0.1);
  const ObjectRef text = rig.engine().selection().get();
  EXPECT_FALSE(text == button);
  rig.stick(2, {0, -1});
  rig.advance(0.5);
  EXPECT_GT(text->get(CanvasPosition).y, 0);
}

}  // namespace
