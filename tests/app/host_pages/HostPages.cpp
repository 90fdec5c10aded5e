#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "common/events/NotificationType.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using testing::ElementsAre;

// What the host is asked to open, as "OPEN_CUSTOM_WEBVIEW {...}".
TEST(HostPages, AreAskedForWheneverTheyComeIntoView) {
  site::Site site;
  Rig rig{{.site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
  const auto program = app::start(rig.engine());
  rig.advance(0.5);
  std::vector<std::string> asked;
  const Connection heard = rig.host().native.broadcasted.connect([&](const engine::NativeHost::Broadcast& said) {
    if (said.type != numberOf(NotificationType::APP_READY))
      asked.push_back(std::string(toText(static_cast<NotificationType>(said.type))) + " " + said.payload);
  });
  const auto tell = [&](const char* space, const char* type, const char* detail) {
    rig.host().native.event.fire(space, type, detail);
    rig.advance(0.1);
    return std::exchange(asked, {});
  };
  EXPECT_THAT(tell("DeepLink", "", R"({"url":"kivora://navigation/friends"})"),
              ElementsAre(R"(OPEN_CUSTOM_WEBVIEW {"url":"https://www.kivora.example/users/friends","title":"Friends",)"
                          R"("animated":false})"));
  EXPECT_THAT(tell("AppInput", "Focused", ""), ElementsAre());  // the screen was closed: the app is back on Home
  EXPECT_TRUE(rig.findText("Home"));
  EXPECT_THAT(tell("Navigations", "Destination", R"({"appName":"PurchaseTokka"})"),
              ElementsAre(R"(PURCHASE_TOKKA {"animated":true})"));
}

}  // namespace
