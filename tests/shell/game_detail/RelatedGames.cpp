#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/awards/actions.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"
#include "site/Site.h"

namespace {

TEST(RelatedGames, OpenAboveTheGameThatTheyAreLike) {
  site::Site site;
  Rig rig({.viewport = {1920, 1080}, .site = site.responder()});
  Surroundings around(vuxel::make<shell::ScreenStack>({}));
  around.session.begin("1001");
  const auto open = [&] {
    around.store.dispatch(shell::actions::OpenScreen{{.screen = shell::Screen::GameDetail, .placeId = "2001"}});
    rig.advance(2);
  };
  const auto press = [&](KeyCode button) {
    rig.pad(button);
    rig.advance(0.7);
  };
  open();
  EXPECT_FALSE(rig.findText("Related Games"));  // some are still locked
  press(KeyCode::ButtonB);
  around.store.dispatch(shell::actions::HoldAward{"AwardSampler"});
  open();
  for (const KeyCode way : {KeyCode::DPadUp, KeyCode::DPadRight, KeyCode::DPadRight, KeyCode::DPadRight}) press(way);
  const ObjectRef chosen = rig.engine().selection().get();
  press(KeyCode::ButtonA);
  EXPECT_EQ(around.store.state()[shell::slices::Screens].size(), 2U);
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));  // leads back
  press(KeyCode::ButtonB);
  EXPECT_EQ(rig.engine().selection().get(), chosen);
}

}  // namespace
