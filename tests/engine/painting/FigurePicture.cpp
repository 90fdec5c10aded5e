#include "engine/painting/FigurePicture.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/painting/PixelRect.h"
#include "engine/scene/FigurePlan.h"
#include "engine/scene/things/Movement.h"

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

TEST(FigurePicture, ShowsAllOfTheThingAsLargeAsItFits) {
  for (const auto& [kind, shape] : {std::pair("Gear", "lantern"), {"Neck", "scarf"}, {"Back", "ladder"}}) {
    for (const auto& [width, height] : {std::pair(100, 100), {200, 60}, {60, 200}}) {
      const engine::PixelRect drawn = drawnIn(engine::pictureOf({"1", kind, shape, RED_COVER}, width, height));
      EXPECT_TRUE(drawn.left > 1 && drawn.top > 1 && drawn.right < width - 1 && drawn.bottom < height - 1) << shape;
      EXPECT_TRUE(drawn.width() > 0.75 * width || drawn.height() > 0.75 * height) << shape;
      EXPECT_NEAR(drawn.left + drawn.right, width, 4) << shape;
    }
  }
  EXPECT_TRUE(engine::pictureOf({"1", "Shirt", "long", RED_COVER}, 10, 10).pixels.empty());  // is painted on a body
}

TEST(FigurePicture, SomebodyStandsAsTheirJointsTurnAndWearsWhatTheyHave) {
  const auto drawn = [](const engine::Portrait& portrait) { return drawnIn(engine::pictureOf(portrait, 100, 100)); };
  const engine::PixelRect standing = drawn({});
  const engine::PixelRect waving = drawn({.pose = {{"LeftUpperArm", {.turn = {0, 0, -90}}}}});
  EXPECT_GT(waving.width() * standing.height(), 1.1 * standing.width() * waving.height());
  const engine::Things hat = {{"HatAccessory", {share(engine::Thing{"1", "Hat", "lighthouse", RED_COVER})}}};
  EXPECT_LT(drawn({.worn = hat}).width(), 0.8 * standing.width()) << "All of it is in the picture";

  const auto isFoot = [](std::string_view solid) { return solid == "LeftFoot"; };
  EXPECT_GT(drawn({.shows = isFoot}).width(), 70);
  const engine::PixelRect head = drawn({.isHeadShot = true});
  EXPECT_TRUE(head.left == 0 && head.right == 100 && head.bottom == 100) << "The shoulders go on";
  EXPECT_GT(head.top, 5);
}

TEST(FigurePicture, JointsTurnAsInTheWorld) {
  const Rig rig;
  for (const RigType type : {RigType::R6, RigType::R15}) {
    const engine::Turns bent = engine::movementOf("RunAnim", "march").at(0.2);
    const ObjectRef model = create(Kind::Model);
    engine::shapeFigure(*model, {.height = 1.1}, type);
    engine::rebuildJoints(*model, bent);
    for (const auto& [solid, pose] : engine::planOf({.height = 1.1}, type, {}).poses(bent))
      EXPECT_LT(length(model->find(solid)->get(Pose).position - pose.position), 1e-9) << solid;
  }
}

}  // namespace
