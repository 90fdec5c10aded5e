#include "common/images/ImageSet.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/Rig.h"
#include "engine/painting/Painter.h"

namespace {

TEST(ImageSet, TheScaleChoosesATableThatStays) {
  for (const auto& [scale, factor] :
       std::vector<std::pair<double, int>>{{-1, 1}, {1, 1}, {1.5, 1}, {1.51, 2}, {2.5, 2}, {2.51, 3}, {3, 3}}) {
    EXPECT_EQ(GetImageSetData(scale).second, factor) << scale;
  }
  EXPECT_EQ(&GetImageSetData(2).first, &GetImageSetData(1.6).first);
  EXPECT_EQ(GetImageSetPathPattern("AE/img_set_1x_1"), "kvrasset://textures/ui/ImageSet/AE/img_set_1x_1.png");
}

TEST(ImageSet, EverySheetIsPackedSoundly) {
  const ImageSetData& once = GetImageSetData(1).first;
  for (const int scale : {1, 2, 3}) {
    const ImageSetData& images = GetImageSetData(scale).first;
    EXPECT_EQ(images.size(), 378);
    std::map<std::string, std::set<std::array<double, 4>>> sheets;
    std::size_t places = 0;
    for (const auto& [name, entry] : images) {
      const auto& [offset, size, sheet] = entry;
      EXPECT_EQ(size, once.at(name).ImageRectSize * scale) << name;
      EXPECT_TRUE(sheet.starts_with(name.substr(0, name.find('/')) + "/img_set_" + std::to_string(scale) + "x_"))
          << sheet;
      const double side = scale == 3 ? 1024 : 512;
      EXPECT_TRUE(offset.x >= 0 && offset.y >= 0 && offset.x + size.x <= side && offset.y + size.y <= side) << name;
      places += sheets[sheet].insert({offset.x, offset.y, offset.x + size.x, offset.y + size.y}).second;
    }
    EXPECT_EQ(places, 373);
    for (const auto& [sheet, rects] : sheets) {
      for (auto a = rects.begin(); a != rects.end(); ++a) {
        for (auto b = std::next(a); b != rects.end(); ++b) {  // a pixel lies between any two
          EXPECT_TRUE((*a)[2] < (*b)[0] || (*b)[2] < (*a)[0] || (*a)[3] < (*b)[1] || (*b)[3] < (*a)[1]) << sheet;
        }
      }
    }
  }
}

TEST(ImageSet, TheEngineShowsAnImageOfASheetAsItShowsItByName) {
  Rig rig({.viewport = {72, 36}, .scale = 2});
  const auto& [images, factor] = GetImageSetData(2);
  const ImageSetEntry& entry = images.at("UniApp/icons/menu/home_on");
  const Attributes plain = {BackgroundTransparency = 1, BorderSizePixel = 0, Size = Length2(0, 36, 0, 36)};
  create(Kind::ScreenLayer, {},
         {create(Kind::ImageLabel, {plain, Image = GetImageSetPathPattern(entry.ImageSet),
                                    ImageRectOffset = entry.ImageRectOffset, ImageRectSize = entry.ImageRectSize}),
          create(Kind::ImageLabel, {plain, Image = "UniApp/icons/menu/home_on", Position = Length2(0, 36, 0, 0)})})
      ->setParent(&rig.engine().root());
  const engine::Bitmap& screen = rig.engine().painter().screen();
  std::size_t lit = 0;
  for (int y = 0; y < 72; ++y) {
    for (int x = 0; x < 72; ++x) {
      EXPECT_EQ(screen.row(y)[x], screen.row(y)[x + 72]);
      lit += screen.row(y)[x] == 0xFFFFFFFF;
    }
  }
  EXPECT_GT(lit, 500);
}

}  // namespace
