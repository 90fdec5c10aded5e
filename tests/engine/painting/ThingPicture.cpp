#include "engine/painting/ThingPicture.h"

#include <gtest/gtest.h>

#include "engine/painting/PixelRect.h"

namespace {

const engine::Cover RED_COVER = {{1, 0, 0}, {1, 0, 0}};

engine::PixelRect drawnIn(const drawing::Bitmap& picture) {
  engine::PixelRect drawn;
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      if (picture.row(y)[x] != 0) drawn = join(drawn, {x, y, x + 1, y + 1});
    }
  }
  return drawn;
}

TEST(ThingPicture, ShowsAllOfTheThingAsLargeAsItFits) {
  for (const auto& [kind, shape] : {std::pair("Gear", "lantern"), {"Neck", "ring+cloth"}, {"Back", "stick+stick"}}) {
    for (const auto& [width, height] : {std::pair(100, 100), {200, 60}, {60, 200}}) {
      const engine::PixelRect drawn = drawnIn(engine::pictureOf({"1", kind, shape, RED_COVER}, width, height));
      EXPECT_TRUE(drawn.left > 1 && drawn.top > 1 && drawn.right < width - 1 && drawn.bottom < height - 1) << shape;
      EXPECT_TRUE(drawn.width() > 0.75 * width || drawn.height() > 0.75 * height) << shape;
      EXPECT_NEAR(drawn.left + drawn.right, width, 4) << shape;
    }
  }
  EXPECT_TRUE(engine::pictureOf({"1", "Shirt", "long", RED_COVER}, 10, 10).pixels.empty());  // is painted on a body
}

TEST(ThingPicture, APartOfItLiesWhereItIsWorn) {
  const drawing::Bitmap hat = engine::pictureOf({"1", "Hat", "dome", RED_COVER}, 100, 100, Rect(-2, -2, 2, 2));
  const engine::PixelRect drawn = drawnIn(hat);  // 1.54 wide, up to 0.48 above the head
  EXPECT_NEAR(drawn.width(), 38, 3);
  EXPECT_NEAR(drawn.top, 38, 3);
}

}  // namespace
