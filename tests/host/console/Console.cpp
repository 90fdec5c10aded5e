#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "host/Driver.h"
#include "host/console/ConsoleWindows.h"
#include "host/console/GamepadKeys.h"
#include "host/sounds/Speaker.h"
#include "host/sounds/Tones.h"
#include "site/console/StandInConsole.h"

namespace {

class ConsoleTest : public testing::Test {
 protected:
  ConsoleTest() { driver.console = &console; }
  std::string tell(const std::string& line) { return driver.answer(line); }

  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  site::StandInConsole console{site, rig.host().console};
  host::ConsoleWindows windows{rig.engine(), console};
  host::Driver driver{rig};
};

TEST_F(ConsoleTest, ItsWindowsAreAnsweredByHand) {
  std::string name;
  console.delay = 1;  // but people type at once
  rig.host().console.bridge->keyboard({.title = "Name", .text = "Ada"}).andThen([&](const std::string& text) {
    name = text;
  });
  rig.step();
  rig.step();
  tell(R"({"do":"type","text":"Pilot"})");
  tell(R"({"do":"key","code":"Return"})");
  tell(R"({"do":"advance","seconds":0.1})");
  EXPECT_EQ(name, "AdaPilot");
  console.delay = 0;

  int bought = -1;
  for (const KeyCode button : {KeyCode::ButtonA, KeyCode::ButtonB}) {
    rig.host().console.bridge->buy("tokka-400").andThen([&](int result) { bought = result; });
    rig.advance(0.1);
    EXPECT_TRUE(rig.findText("Buy"));
    rig.pad(button);
    rig.advance(0.1);
    EXPECT_FALSE(rig.findText("Buy"));
    EXPECT_EQ(bought, button == KeyCode::ButtonA ? 0 : 1);
  }
}

TEST_F(ConsoleTest, ItsWindowsGoWithWhoeverWasAsked) {
  const auto buying = rig.host().console.bridge->buy("tokka-400");
  rig.advance(0.1);
  ASSERT_TRUE(rig.findText("Buy"));
  console.fire("signedOut", {Json(6)});
  rig.advance(0.1);
  EXPECT_FALSE(rig.findText("Buy"));
}

TEST_F(ConsoleTest, ANewWindowClosesTheOneBefore) {
  const auto party = rig.host().console.bridge->showParty().outcome();
  rig.advance(0.1);
  ASSERT_TRUE(rig.findText("Party"));
  (void)rig.host().console.bridge->showHelp();
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("Help"));
  EXPECT_FALSE(rig.findText("Party"));
  bool isClosed = false;
  party.andThen([&](const auto& result) { isClosed = result.isSuccess(); });
  rig.step();
  EXPECT_TRUE(isClosed);
}

TEST_F(ConsoleTest, WhatWasTypedInOneWindowIsNotInTheNext) {
  (void)rig.host().console.bridge->keyboard({.title = "Name"});
  rig.advance(0.1);
  tell(R"({"do":"type","text":"Pilot"})");
  rig.advance(0.1);
  std::string typed;
  rig.host().console.bridge->keyboard({.title = "Password", .isPassword = true}).andThen([&](const std::string& text) {
    typed = text;
  });
  rig.advance(0.1);
  tell(R"({"do":"type","text":"secret"})");
  tell(R"({"do":"key","code":"Return"})");
  rig.advance(0.1);
  EXPECT_EQ(typed, "secret");
}

TEST_F(ConsoleTest, IsPlayedByLines) {
  EXPECT_EQ(tell(R"({"do":"set","value":"console.answer.buy","to":5})"), R"({"ok":true})");
  int reason = -1;
  const Connection out = rig.host().console.user->signedOut.connect([&](int why) { reason = why; });
  EXPECT_EQ(tell(R"({"do":"fire","signal":"console.signedOut","arguments":[6]})"), R"({"ok":true})");
  tell(R"({"do":"advance","seconds":0.1})");
  EXPECT_EQ(reason, 6);
  rig.host().sounds.play({.address = "kvrasset://sounds/ui/Shell/Error.mp3", .volume = 0.5});
  EXPECT_EQ(
      tell(R"({"do":"log","of":"sounds"})"),
      R"({"ok":true,"entries":[{"address":"kvrasset://sounds/ui/Shell/Error.mp3","volume":0.5,"isLooped":false,"pitch":1}]})");
  driver.console = nullptr;
  EXPECT_THAT(tell(R"({"do":"log","of":"console"})"), testing::StartsWith(R"({"ok":false)"));
}

TEST_F(ConsoleTest, KeysStandForAGamepad) {
  host::GamepadKeys keys(rig.engine().input());
  const auto take = [&](KeyCode key, InputState state) {
    return keys.take({.kind = InputKind::Key, .state = state, .key = key});
  };
  EXPECT_TRUE(take(KeyCode::Return, InputState::Begin));
  EXPECT_TRUE(take(KeyCode::L, InputState::Begin));
  EXPECT_FALSE(take(KeyCode::Q, InputState::Begin));
  rig.step();
  EXPECT_TRUE(rig.engine().input().held(KeyCode::ButtonA));
  EXPECT_EQ(rig.engine().input().stick(1, 2), (Vector2{1, 0}));
  take(KeyCode::L, InputState::End);
  take(KeyCode::Return, InputState::End);
  rig.step();
  EXPECT_EQ(rig.engine().input().stick(1, 2), Vector2());
  for (const auto& [key, button] : {std::pair{KeyCode::A, KeyCode::ButtonA},
                                    {KeyCode::B, KeyCode::ButtonB},
                                    {KeyCode::Tab, KeyCode::ButtonSelect},
                                    {KeyCode::Space, KeyCode::ButtonR3}}) {
    EXPECT_TRUE(take(key, InputState::Begin));
    rig.step();
    EXPECT_TRUE(rig.engine().input().held(button));
    take(key, InputState::End);
    rig.step();
  }

  const ObjectRef box = create(Kind::TextBox, {Size = 50});
  create(Kind::ScreenLayer, {}, {box})->setParent(&rig.engine().root());
  rig.step();
  rig.focus(*box);
  EXPECT_FALSE(take(KeyCode::A, InputState::Begin));  // is a letter while somebody types
}

TEST(Speaker, TellsOfEachRunOfALoop) {
  Rig rig;
  const host::Speaker speaker(rig.engine(), false);
  const auto music =
      rig.host().sounds.play({.address = "kvrasset://sounds/ui/Shell/KivoraMusic.ogg", .isLooped = true});
  int runs = 0;
  const Connection looped = music->looped.connect([&] { ++runs; });
  rig.advance(65, 0.1);
  EXPECT_EQ(runs, 2);
  music->isOn.set(false);
  rig.advance(65, 0.1);
  EXPECT_EQ(runs, 2);
  for (const char* file : {"KivoraMusic.ogg", "Error.mp3", "MoveSelection.mp3"}) {
    const auto [lowest, highest] = std::ranges::minmax(*host::tone(file));
    EXPECT_GT(highest, 0.1) << file;
    EXPECT_LE(std::max(highest, -lowest), 1) << file;
  }
}

}  // namespace
