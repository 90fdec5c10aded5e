#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

TEST(AvatarPageLoaded, TheHostHearsOfItEachTimeThatTheEditorComesUpAndOnlyThen) {
  site::Site site;
  Rig rig{{.settings = {{"UniAppEnableAERedesign3", "true"}}, .site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  int times = 0;
  const Connection heard = rig.host().native.action.connect(
      [&](const std::string&, const std::string& kind) { times += kind == "AvatarEditorPageLoaded" ? 1 : 0; });
  const auto program = app::start(rig.engine());
  rig.advance(1);
  const auto open = [&](const std::string& page) {
    rig.host().native.event.fire("Navigations", "Destination", R"({"appName":")" + page + R"("})");
    rig.advance(2);
  };
  EXPECT_TRUE(rig.host().app.throttled);
  open("AvatarEditor");
  EXPECT_EQ(times, 1);
  EXPECT_FALSE(rig.host().app.throttled);
  open("Catalog");  // on the same stage
  EXPECT_EQ(times, 1);
  open("AvatarEditor");
  EXPECT_EQ(times, 2);
  open("Home");
  EXPECT_TRUE(rig.host().app.throttled);
}

}  // namespace
