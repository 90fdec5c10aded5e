#include "widgets/loading/LoadingBar.h"

#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"
#include "widgets/loading/LoadingIndicator.h"

namespace {

TEST(LoadingBar, SwingsAboutTheMiddleWhileItIsSeen) {
  Stage stage;
  const auto isMoving = [&] { return stage.rig.engine().renderStep.size() > 0; };
  const auto show = [&](bool isVisible, bool isLoading) {
    stage.show([=] {
      return vuxel::Frame({Size = 100, Visible = isVisible},
                          {{"Bar", isLoading ? vuxel::make<widgets::LoadingBar>({}) : vuxel::nothing}});
    });
  };
  show(true, true);
  for (const auto& [offset, width] : {std::pair(40, 4), {0, 19}, {-40, 4}}) {
    const Object& bar = stage.rig.find("Bar");
    EXPECT_NEAR(bar.get(PositionOnScreen).x + bar.get(SizeOnScreen).x / 2, 50 + offset, 0.01);
    EXPECT_NEAR(bar.get(SizeOnScreen).x, width, 0.01);
    stage.rig.step(1.25 / 4);
  }
  EXPECT_TRUE(isMoving());
  show(false, true);
  EXPECT_FALSE(isMoving());
  show(true, true);
  EXPECT_TRUE(isMoving());
  show(true, false);
  EXPECT_FALSE(isMoving());
}

TEST(LoadingIndicator, ADotAtATimeGrowsAndShines) {
  Stage stage;
  stage.show([] { return vuxel::make<widgets::LoadingIndicator>({.animationSpeedMultiplier = 1}); });
  stage.rig.step(1.5);
  const auto dot = [&](const char* name) {
    return std::pair(stage.rig.find(name).get(SizeOnScreen).y, stage.rig.find(name).get(ImageColor));
  };
  EXPECT_EQ(dot("1"), std::pair(0.7 * 16, Constants::Color::GRAY3));
  EXPECT_EQ(dot("2"), std::pair(16.0, Constants::Color::BLUE_PRIMARY));
  EXPECT_EQ(dot("3"), dot("1"));
}

}  // namespace
