#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

// The app, the chat and the discussions each go back by themselves: one of them at a time.
TEST(Discussions, OneScreenGoesForEachPressOfTheBackButton) {
  site::Site site;
  Rig rig{{.site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
  const auto program = app::start(rig.engine());
  rig.advance(1);
  const auto tap = [&](const Object& object) {
    rig.tap(object);
    rig.advance(1);
  };
  tap(rig.find("Tabs/Chat"));
  tap(rig.find("Leading/Button"));
  tap(*rig.findText("#duck-count"));
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("#whiteboard"));
  rig.back();
  rig.advance(1);
  EXPECT_FALSE(rig.findText("#whiteboard"));
  EXPECT_TRUE(rig.findText("UmbrellaEffect"));
}

}  // namespace
