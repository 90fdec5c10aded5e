#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/Shell.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

// The whole shell on a stand-in console, at its start screen.
class ShellTest : public testing::Test {
 protected:
  ShellTest() { rig.host().device.kind = engine::Platform::XboxOne; }
  void start() {
    program = shell::start(rig.engine());
    rig.advance(0.2);
  }
  void signIn() {
    start();
    press(KeyCode::ButtonA, 1);
  }
  void press(KeyCode button, double seconds = 0.7) {
    rig.pad(button);
    rig.advance(seconds);
  }
  void press(std::initializer_list<KeyCode> buttons) {
    for (const KeyCode button : buttons) press(button);
  }
  bool shows(const std::string& text) { return static_cast<bool>(rig.findText(text)); }
  std::string selected() {  // what is written on it
    const ObjectRef box = rig.engine().selection().get();
    for (const Rig::Shown& shown : rig.dump())
      if (box && !shown.text.empty() && shown.object->isInside(*box)) return shown.text;
    return "";
  }
  int timesAsked(const std::string& call) const {  // of the console
    return static_cast<int>(
        std::ranges::count_if(console.calls, [&](const auto& one) { return one.starts_with(call); }));
  }

  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  site::StandInConsole console{site, rig.host().console};
  std::shared_ptr<void> program;
};
