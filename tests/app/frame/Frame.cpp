#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/frame/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class FrameTest : public testing::Test {
 protected:
  FrameTest() { rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"}); }

  site::Site site;
  Rig rig{{.settings = {{"AppBridgeStartupController", "false"}}, .site = site.responder()}};
};

TEST_F(FrameTest, TabsLeadToTheirPages) {
  const auto program = app::start(rig.engine());
  rig.advance(0.5);
  rig.picture("frame.png");
}

}  // namespace
