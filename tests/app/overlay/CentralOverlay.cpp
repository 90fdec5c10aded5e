#include "app/overlay/CentralOverlay.h"

#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"

namespace {

using namespace vuxel;

struct Asked : Arguments {
  std::string question;
};
const app::OverlayEntry ENTRY(OverlayType::CatalogContextMenu, app::Backdrop::Dimmed,
                              [](const Shared<Arguments>& arguments) {
                                const auto asked = as<Asked>(arguments);
                                return TextLabel({Size = WHOLE, Text = asked ? asked->question : "?"});
                              });

TEST(CentralOverlay, CoversTheScreenAndTakesItsTouches) {
  Rig rig;
  Surroundings around;
  int taps = 0;
  around.show(Fragment({{"Below", TextButton({Size = WHOLE, Activated = [&] { ++taps; }})},
                        {"Overlay", make<app::CentralOverlay>({.displayOrder = 12})}}));
  around.store.dispatch(actions::SetCentralOverlay{OverlayType::CatalogContextMenu, nullptr});
  rig.step();
  EXPECT_FALSE(rig.findText("?"));  // the screen's size is not yet known
  around.store.dispatch(actions::SetScreenSize{{375, 667}});
  Asked asked;
  asked.question = "Really?";
  around.store.dispatch(actions::SetCentralOverlay{OverlayType::CatalogContextMenu, share(asked)});
  rig.step();
  EXPECT_TRUE(rig.findText("Really?"));
  rig.tap({10, 10});
  rig.step();
  EXPECT_EQ(taps, 0);
  thunks::CloseCentralOverlay(around.store);
  rig.step();
  rig.tap({10, 10});
  rig.step();
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(rig.findText("Really?"));
}

TEST(CentralOverlay, AQuestionAboutAPageGoesWithIt) {
  Rig rig;
  Surroundings around;
  around.show(make<app::CentralOverlay>({}));
  around.store.dispatch(actions::SetScreenSize{{375, 667}});
  thunks::NavigateToRoute(around.store, makeRoute({{.name = AppPage::Catalog}}));
  rig.step();
  const auto ask = [&] { around.store.dispatch(actions::SetCentralOverlay{OverlayType::CatalogContextMenu, nullptr}); };
  const auto goTo = [&](AppPage page) {
    thunks::SetNavigationLocked(around.store, false);
    thunks::NavigateToRoute(around.store, makeRoute({{.name = page}}));
  };
  ask();
  rig.step();
  EXPECT_TRUE(rig.findText("?"));
  goTo(AppPage::Home);
  rig.step();
  rig.step();
  EXPECT_FALSE(rig.findText("?"));
  const std::function<void()> changes[] = {[&] { goTo(AppPage::Catalog); },
                                           [&] { around.store.dispatch(actions::SetLocalUserId{"1007"}); }};
  for (const auto& change : changes) {
    ask();  // the tap falls into the frame in which another page or user comes
    change();
    rig.step();
    rig.step();
    EXPECT_FALSE(rig.findText("?"));
  }
}

}  // namespace
