#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "widgets/pictures/FadeInImageLabel.h"

namespace {

TEST(FadeInImageLabel, OnePictureGivesWayToTheNext) {
  Rig rig;
  Surroundings around;
  const auto show = [&](const char* image) {
    around.show(vuxel::make<widgets::FadeInImageLabel>(
        {.image = image, .tint = {Color(1, 0, 0), 0.5}, .attributes = {Name = "Fading", Size = 100}}));
  };
  const auto label = [&]() -> Object& { return rig.find("Fading"); };
  show("UniApp/icons/Catalog");
  rig.advance(0.05);
  EXPECT_GT(label().get(ImageTransparency), 0.5);
  rig.advance(3);
  EXPECT_EQ(label().get(ImageTransparency), 0);
  EXPECT_EQ(rig.find("Fading/Tint").get(BackgroundTransparency), 0.5);
  for (const char* next : {"UniApp/icons/more_about", "UniApp/icons/more_help"}) {
    show(next);
    rig.advance(0.15);
    EXPECT_GT(label().get(ImageTransparency), 0);
    EXPECT_LT(rig.find("Fading/Next").get(ImageTransparency), 1);
    rig.advance(3);
    EXPECT_EQ(label().get(Image), next);
    EXPECT_EQ(label().get(ImageTransparency), 0);
    EXPECT_THROW(rig.find("Fading/Next"), std::exception);
  }
}

}  // namespace
