#include "drawing/Stretched.h"

#include <gtest/gtest.h>

namespace {

using drawing::Bitmap;
using drawing::Stretch;

// Grey pixels of one row.
Bitmap rowOf(const std::vector<std::uint32_t>& greys) {
  Bitmap bitmap(static_cast<int>(greys.size()), 1);
  std::ranges::transform(greys, bitmap.pixels.begin(), [](std::uint32_t grey) { return 0xFF000000 | grey * 0x10101; });
  return bitmap;
}

TEST(Stretched, MixesEachPixelFromThoseThatItCovers) {
  const Bitmap source = rowOf({0, 100, 200, 40});
  struct Case {
    Stretch across;
    std::vector<std::uint32_t> expected;
  };
  for (const Case& shown : std::vector<Case>{{{0, 4, 4}, {0, 100, 200, 40}},
                                             {{4, 0, 4}, {40, 200, 100, 0}},
                                             {{1, 3, 2}, {100, 200}},
                                             {{1, 3, 4}, {100, 125, 175, 200}},  // nothing of its neighbours
                                             {{0, 4, 2}, {50, 120}},
                                             {{0, 4, 1}, {85}},
                                             {{0.25, 3.25, 3}, {25, 125, 160}},
                                             {{2, 3, 3}, {200, 200, 200}}}) {
    const Bitmap expected = rowOf(shown.expected);
    const Bitmap across = stretched(source, shown.across, {0, 1, 1});
    EXPECT_EQ(across.pixels, expected.pixels) << shown.across.from << " to " << shown.across.to;
    const Bitmap down = stretched(
        [&] {
          Bitmap turned(1, 4);
          turned.pixels = source.pixels;
          return turned;
        }(),
        {0, 1, 1}, shown.across);
    EXPECT_EQ(down.pixels, expected.pixels) << shown.across.from << " to " << shown.across.to;
  }
}

}  // namespace
