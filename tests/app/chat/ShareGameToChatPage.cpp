#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "common/events/NotificationType.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

TEST(ShareGameToChatPage, OpensOverAGameAndLeadsBack) {
  site::Site site;
  Rig rig{{.site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  std::vector<std::string> said;
  const Connection heard = rig.host().native.broadcasted.connect([&](const engine::NativeHost::Broadcast& one) {
    if (one.type == numberOf(NotificationType::APP_READY)) said.push_back(one.payload);
    if (one.type == numberOf(NotificationType::CLOSE_MODAL)) said.push_back("closed");
  });
  const std::shared_ptr<void> program = app::start(rig.engine());
  rig.advance(1);
  said.clear();

  for (int taps = 0; taps < 2; ++taps) {
    rig.host().native.event.fire("Navigations", "Destination",
                                 R"({"appName":"ShareGameToChat","parameters":{"placeId":"2003"}})");
  }
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Bakery Tycoon"));
  rig.tap(rig.find("Leading/Button"));
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Bakery Tycoon"));
  EXPECT_THAT(said, testing::ElementsAre("ShareGameToChat", "closed", "Home"));
}

}  // namespace
