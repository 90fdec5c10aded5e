#include "widgets/texts/NumericalBadge.h"

#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"

namespace {

TEST(NumericalBadge, IsRoundForOneDigitAndStretchesForMore) {
  Stage stage;
  const auto sizeOf = [&](int count, const char* shown) {
    stage.show([count] { return vuxel::Frame({Size = 50}, {{"Badge", widgets::NumericalBadge(count)}}); });
    EXPECT_EQ(stage.rig.find("Badge/Pill/Count").get(Text), shown);
    return stage.rig.find("Badge").get(SizeOnScreen);
  };
  EXPECT_EQ(sizeOf(1, "1"), Vector2(24, 24));
  EXPECT_EQ(sizeOf(99, "99").y, 24);
  EXPECT_GT(sizeOf(100, "99+").x, 30);
  stage.show([] { return vuxel::Frame({}, {{"Badge", widgets::NumericalBadge(0)}}); });
  EXPECT_EQ(stage.rig.find("Page").children().size(), 0u);
}

}  // namespace
