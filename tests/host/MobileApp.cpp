#include "host/MobileApp.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"

namespace {

TEST(MobileApp, ScreensOfTheHostCloseWithTheBackButtonAndTheChatIsInTheApp) {
  site::Site site;
  Rig rig({.site = site.responder()});
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  const std::shared_ptr<void> running = host::startMobileApp(rig.engine());
  rig.advance(3);
  const auto tap = [&](const char* path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  };
  tap("FriendSection/Row/0/Item/Button");
  rig.find("HostScreen");
  rig.back();
  rig.advance(1);
  EXPECT_THROW(rig.find("HostScreen"), std::exception);
  tap("FriendSection/Row/1/Item");
  tap("Actions/Rows/0");
  EXPECT_THROW(rig.find("Actions/Rows/0"), std::exception);
  rig.find("ChatInputBar");
}

}  // namespace
