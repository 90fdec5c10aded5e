#include <gtest/gtest.h>

#include "common/style/AppTheme.h"
#include "tests/widgets/Stage.h"
#include "widgets/pictures/LoadableImage.h"
#include "widgets/pictures/Shimmer.h"

namespace {

using namespace vuxel;
using widgets::LoadableImage;

constexpr const char *FIRST = "https://pictures.example/1.png", *SECOND = "https://pictures.example/2.png";

TEST(ShimmerAnimation, TheLightComesFromOutOfSightAndStartsAnew) {
  Stage stage;
  stage.show([] {
    return Frame({Size = 100}, {{"Moving", make<widgets::ShimmerAnimation>({})},
                                {"Still", make<widgets::ShimmerAnimation>({.shimmerSpeed = 0})}});
  });
  for (const auto& [seconds, left] : {std::pair(0.0, -200), {0.3, -140}, {0.3, -80}, {0.6, 40}, {0.31, -198}}) {
    stage.rig.step(seconds);
    EXPECT_NEAR(stage.rig.find("Moving/Light").get(PositionOnScreen).x, left, 0.01);
    EXPECT_NEAR(stage.rig.find("Still/Light").get(PositionOnScreen).x, -200, 0.01);
  }
}

class LoadableImageTest : public testing::Test {
 protected:
  void show(const std::vector<std::string>& images) {
    stage.show([this, images] {
      Children pictures;
      for (const std::string& image : images) {
        pictures.push_back(
            {"Picture" + std::to_string(pictures.size()),
             make<LoadableImage>({.image = image, .loadingImage = "Wait", .onLoaded = [this] { ++loads; }})});
      }
      return Frame({}, pictures);
    });
  }
  std::string shown(const char* name = "Picture0") { return stage.rig.find(name).get(Image); }

  Stage stage;
  int loads = 0;
};

TEST_F(LoadableImageTest, StandsInUntilThePictureIsHereAndThenForAll) {
  stage.rig.answer("GET", "https://pictures.example/*", 404, "");  // what can't be had is not waited for
  show({FIRST, ""});
  EXPECT_EQ(shown(), "Wait");
  stage.rig.advance(0.5);
  EXPECT_EQ(shown(), FIRST);
  EXPECT_EQ(shown("Picture1"), "Wait");
  EXPECT_EQ(loads, 1);
  EXPECT_FALSE(LoadableImage::isLoaded(""));

  show({SECOND, FIRST});
  EXPECT_EQ(shown(), "Wait");
  EXPECT_EQ(shown("Picture1"), FIRST);
  show({FIRST});  // the second is still on its way
  EXPECT_EQ(shown(), FIRST);
  stage.rig.advance(0.5);
  EXPECT_EQ(shown(), FIRST);
  EXPECT_TRUE(LoadableImage::isLoaded(SECOND));
  EXPECT_EQ(loads, 1);
}

TEST_F(LoadableImageTest, ShimmersWhereThePictureWillBe) {
  stage.show([] {
    return make<LoadableImage>({.useShimmerAnimationWhileLoading = true, .attributes = {BackgroundColor = Color()}});
  });
  EXPECT_EQ(stage.rig.find("Page").get(BackgroundColor), DeprecatedLightTheme().ShimmerPanel);
  EXPECT_TRUE(stage.rig.find("Page/Shimmer").isLive());
}

}  // namespace
