#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class FrameTest : public testing::Test {
 protected:
  void start(const std::string& userId) {
    rig.host().players.local.set(engine::LocalPlayer{.id = userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
  }
  void tapTab(const char* name) {
    rig.tap(rig.find("Tabs/" + std::string(name)));
    rig.advance(0.1);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(FrameTest, WhoIsSignedInMeetsHomeAndTheTabs) {
  start(site.world.userId);
  EXPECT_TRUE(rig.findText("Home"));
  rig.find("Games/Contents");  // stands already, hidden
  tapTab("Games");
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Popular"));
  EXPECT_FALSE(rig.findText("Home"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 48);
}

TEST_F(FrameTest, WhoIsNotSignedInMeetsTheLandingPageWithoutTabs) {
  start("0");
  EXPECT_TRUE(rig.findText("Log In"));
  EXPECT_FALSE(rig.findText("Home"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 0);
}

}  // namespace
