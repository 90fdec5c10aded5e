#include "host/Programs.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"

namespace {

// Whatever a program asked for comes when it is gone, and finds nobody.
TEST(Programs, MayEndWhileTheirRequestsAreUnderWay) {
  for (const host::Program& program : host::programs()) {
    for (const int frames : {0, 1, 2, 3, 10}) {
      SCOPED_TRACE(std::string(program.name) + " after " + std::to_string(frames) + " frames");
      site::Site site;
      Rig rig({.site = site.responder()});
      rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
      std::shared_ptr<void> running = program.start(rig.engine());
      for (int frame = 0; frame < frames; ++frame) rig.step();
      running.reset();
      const std::size_t asked = rig.requests().size();
      rig.advance(5);
      EXPECT_EQ(rig.requests().size(), asked);
    }
  }
}

// A window sleeps while nothing moves. Behind the console's screens something always does.
TEST(Programs, ComeToRest) {
  for (const host::Program& program : host::programs()) {
    if (program.name == "console") continue;
    site::Site site;
    Rig rig({.draws = true, .site = site.responder()});
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    const std::shared_ptr<void> running = program.start(rig.engine());
    rig.advance(17.3);
    EXPECT_GT(rig.engine().quietTime(), 0.1) << program.name;
  }
}

TEST(Programs, ALoadedGameSaysWhatItStandsForAndEndsByEscape) {
  site::Site site;
  Rig rig({.site = site.responder()});
  const std::shared_ptr<void> running = host::findProgram("loading").start(rig.engine());
  std::vector<std::string> commands;
  const Connection command = rig.engine().input().command.connect([&](const auto& name) { commands.push_back(name); });
  rig.advance(20);
  EXPECT_TRUE(rig.findText("Here the game runs.\nEscape ends it."));
  rig.back();
  rig.advance(0.1);
  EXPECT_EQ(commands, std::vector<std::string>{"Exit"});
}

}  // namespace
