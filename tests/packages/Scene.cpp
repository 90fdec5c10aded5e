/*
 * Checks camera placement by calculation and sceneries by drawing them. The first test projects
 * the corners of a figure's solids through the computed camera and compares their bounds with the
 * picture's edges. The last builds each scenery in a drawing rig of its own, writes a picture and
 * counts its colors.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/Rig.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "packages/scene/Scenery.h"
#include "packages/scene/getCameraSettingsToFitModel.h"

namespace {

using scene::getCameraSettingsToFitModel;

// From every side the whole figure is in the picture, with its room, and no farther away than it must be.
TEST(SceneTest, ACameraShowsTheWholeModelWithRoomAboveAndBelow) {
  const Rig rig;
  const ObjectRef model = create(Kind::Model);
  engine::shapeFigure(*model, {.height = 1.05}, RigType::R15);
  // Away from the origin, so a camera that simply aimed at the origin would miss the figure.
  engine::moveModel(*model, Transform{{30, 5, -7}});
  constexpr double VIEW = 100;
  // Straight on, slanted with some roll, from the side and steeply along the vertical.
  for (const Vector3 turn : {Vector3{0, 180, 0}, Vector3{-15, 195, 2}, Vector3{0, 90, 0}, Vector3{-80, 0, 0}}) {
    for (const auto& [bottom, top] : {std::pair(0.0, 0.0), std::pair(0.75, 0.25)}) {
      const Transform way = turned(turn);
      const Vector3 look = way.back * -1;
      const auto [distance, focusPoint] = getCameraSettingsToFitModel(model, 70, way.up, look, bottom, top);
      const Transform camera = looking(focusPoint - look * distance, look, way.up);
      // Started at the opposite edges, so that the first point already pulls them in.
      double left = VIEW, right = 0, upper = VIEW, lower = 0;
      for (const Object* const solid : engine::solidsOf(*model)) {
        const Vector3 half = solid->get(Extent) * 0.5;
        for (int corner = 0; corner < 8; ++corner) {
          // Each bit of corner picks the sign of one axis: 5 is binary 101, which gives +x, -y,
          // +z.
          const Vector3 at{corner & 1 ? half.x : -half.x, corner & 2 ? half.y : -half.y, corner & 4 ? half.z : -half.z};
          const Vector3 point = solid->get(Pose).of(at);
          // Moves the point by room along the camera's own up direction before projecting it. A
          // depth of 0 or less would put it beside or behind the camera, where its position means
          // nothing.
          const auto seen = [&](double room) {
            const engine::Projected result = engine::project(camera, 70, {VIEW, VIEW}, point + way.up * room);
            EXPECT_GT(result.depth, 0);
            return result.position;
          };
          left = std::min(left, seen(0).x), right = std::max(right, seen(0).x);
          // Screen y grows downwards, so the room above lowers the minimum and the room below
          // raises the maximum.
          upper = std::min(upper, seen(top).y), lower = std::max(lower, seen(-bottom).y);
        }
      }
      constexpr double EXACT = 1e-6;
      EXPECT_GE(std::min(left, upper), -EXACT) << turn.y;
      EXPECT_LE(std::max(right, lower), VIEW + EXACT) << turn.y;
      // One direction must fill the square picture: the larger of width and height is 100. Less
      // would mean a camera too far away, more one too close.
      EXPECT_NEAR(std::max(right - left, lower - upper), VIEW, EXACT) << turn.y;
    }
  }
}

// There is nothing to frame, so no angle determines a distance; 0 is the agreed answer.
TEST(SceneTest, AnEmptyModelHasNoDistance) {
  const Rig rig;
  EXPECT_EQ(getCameraSettingsToFitModel(create(Kind::Model), 70, {0, 1, 0}, {0, 0, 1}, 0, 0).distance, 0);
}

// To be looked at: build/debug/pictures/scenery-*.png
TEST(SceneryTest, EachSceneryCanBeSeen) {
  // The camera given here is used just for a scenery without a Cameras/Cam1 of its own.
  struct Look {
    std::string name;
    Transform camera;
    double fieldOfView = 50;
  };
  const std::vector<Look> looks = {
      {"Stage", looking({16, 4, 0.5}, {-1, -0.06, 0}, {0, 1, 0})},
      {"Room", looking({9, 5, -29}, {0.46, -0.1, 0.887}, {0, 1, 0})},
      {"City", {}, 70},
      {"Space", {}, 70},
      {"Volcano", {}, 70},
  };
  for (const Look& look : looks) {
    Rig rig({.viewport = {640, 400}, .draws = true});
    engine::Scene& scene = rig.engine().scene();
    const ObjectRef model = scene::makeScenery(look.name);
    model->setParent(&scene.world());
    const Object* const camera = model->find("Cameras/Cam1");
    scene.camera().set(Pose = camera ? camera->get(Pose) : look.camera, FieldOfView = look.fieldOfView);
    // Every scenery named above has to contain a Sky, since the result of find is dereferenced.
    scene::useSky(*model->find("Sky"));
    rig.picture("scenery-" + look.name + ".png");
    std::set<std::uint32_t> colors;
    // The set drops repeated values, so its size is the number of different colors; a blank or
    // nearly plain picture fails.
    for (const std::uint32_t pixel : rig.engine().painter().screen().pixels) colors.insert(pixel);
    EXPECT_GT(colors.size(), 200u) << look.name;
  }
}

}  // namespace
