#include "widgets/loading/LoadingBar.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "packages/vuxel/Tree.h"
#include "tests/widgets/Stage.h"
#include "widgets/loading/LoadingIndicator.h"

namespace {

TEST(LoadingBar, SwingsAboutTheMiddleUntilItIsGone) {
  Rig rig;
  const auto layer = create(Kind::ScreenLayer);
  layer->setParent(&rig.engine().root());
  const auto idle = rig.engine().renderStep.size();
  {
    const vuxel::Tree tree(vuxel::make<widgets::LoadingBar>({.ZIndex = 3}), layer, "Bar");
    const auto place = [&] {
      const Object& bar = rig.find("Bar");
      const Vector2 size = bar.get(SizeOnScreen);
      return Vector2{bar.get(PositionOnScreen).x + size.x / 2 - 375 / 2.0, size.x};
    };
    const auto expect = [&](double offset, double width) {
      EXPECT_NEAR(place().x, offset, 0.51);
      EXPECT_NEAR(place().y, width, 0.51);
    };
    expect(40, 4);
    rig.step(1.25 / 4);
    expect(0, 19);
    rig.step(1.25 / 4);
    expect(-40, 4);
  }
  EXPECT_EQ(rig.engine().renderStep.size(), idle);
}

TEST(LoadingIndicator, ADotAtATimeGrowsAndShines) {
  Stage stage;
  stage.show([] { return vuxel::make<widgets::LoadingIndicator>({.AnimationSpeedMultiplier = 1}); });
  stage.rig.step(1.5);
  const auto dot = [&](const char* name) {
    return std::pair(stage.rig.find(name).get(SizeOnScreen).y, stage.rig.find(name).get(ImageColor));
  };
  EXPECT_EQ(dot("1"), std::pair(0.7 * 16, Constants::Color::GRAY3));
  EXPECT_EQ(dot("2"), std::pair(16.0, Constants::Color::BLUE_PRIMARY));
  EXPECT_EQ(dot("3"), dot("1"));
}

}  // namespace
