#include <gtest/gtest.h>

#include <functional>

#include "engine/Rig.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"

namespace {

constexpr Color HEAD = {1, 0.5, 0.5};

// A figure seen from the front, at the right edge of the screen.
class ScenePicturesTest : public testing::Test {
 protected:
  explicit ScenePicturesTest(double scale = 1) : rig({.viewport = {200, 100}, .scale = scale, .draws = true}) {
    engine::shapeFigure(*model, {.headColor = HEAD, .torsoColor = Color{0, 0.5, 0}}, RigType::R15);
    const ObjectRef layer = create(Kind::ScreenLayer, {}, {view});
    layer->setParent(&rig.engine().root());
  }

  Color at(double x, double y) {
    const double scale = rig.host().screen.scale.get();
    const std::uint32_t pixel =
        rig.engine().painter().screen().row(static_cast<int>(y * scale))[static_cast<int>(x * scale)];
    return rgb(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255);
  }

  Rig rig;
  ObjectRef model = create(Kind::Model);
  ObjectRef camera = create(Kind::Camera, {Pose = looking({0, 0, -6}, {0, 0, 1}, {0, 1, 0})});
  ObjectRef view = create(Kind::SceneView,
                          {Size = Length2(0, 100, 0, 100), Position = Length2(0, 100, 0, 0),
                           BackgroundColor = Color{0, 0, 1}, BorderSizePixel = 0, SceneCamera = camera},
                          {model, camera});
};
class SharpScenePicturesTest : public ScenePicturesTest {
 protected:
  SharpScenePicturesTest() : ScenePicturesTest(2.5) {}
};

void expectFigure(const std::function<Color(double, double)>& at) {
  const Color head = at(150, 25);
  EXPECT_GT(head.r, 0.9);
  EXPECT_NEAR(head.g, 0.5, 0.1);
  const Color torso = at(150, 50);
  EXPECT_EQ(torso.r, 0);
  EXPECT_NEAR(torso.g, 0.5, 0.1);
  EXPECT_EQ(at(105, 10), (Color{0, 0, 1}));
  EXPECT_EQ(at(150, 95), (Color{0, 0, 1}));
}

TEST_F(ScenePicturesTest, ShowsTheModelBelowItOnItsBackground) {
  expectFigure([this](double x, double y) { return at(x, y); });
  view->set(SceneCamera = ObjectRef());
  EXPECT_EQ(at(150, 50), (Color{0, 0, 1}));
}

TEST_F(SharpScenePicturesTest, ShowsTheSameAtAnyResolution) {
  expectFigure([this](double x, double y) { return at(x, y); });
}

TEST_F(ScenePicturesTest, FollowsWhatMovesAndIsDrawnOnlyThen) {
  const auto changes = [this] {
    rig.step();
    return rig.engine().painter().takeChanges().size();
  };
  changes();
  view->set(Name = "other");
  EXPECT_EQ(changes(), 0);
  engine::moveModel(*model, Transform{{0, 20, 0}});
  EXPECT_EQ(changes(), 1);
  EXPECT_EQ(at(150, 50), (Color{0, 0, 1}));
}

TEST_F(ScenePicturesTest, ImageAttributesTintTheWholePicture) {
  view->set(ImageColor = Color{1, 0, 0});
  EXPECT_EQ(at(150, 50), Color());
  EXPECT_EQ(at(150, 25).g, 0);
  view->set(ImageColor = Color{1, 1, 1}, ImageTransparency = 0.5);
  EXPECT_NEAR(at(150, 50).g, 0.25, 0.05);
  EXPECT_NEAR(at(150, 50).b, 0.5, 0.05);
}

TEST_F(ScenePicturesTest, NearerSolidsHideFartherOnesAndClearOnesShowThem) {
  const ObjectRef wall =
      create(Kind::Solid, {Extent = Vector3{4, 4, 0.5}, Tint = Color{1, 0, 0}, Pose = Transform{{0, 0, 2}}});
  wall->setParent(view.get());
  EXPECT_EQ(at(150, 50).r, 0);
  wall->set(Pose = Transform{{0, 0, -2}});
  EXPECT_EQ(at(150, 50).g, 0);
  wall->set(Transparency = 0.5);
  EXPECT_NEAR(at(150, 50).r, 0.5, 0.05);
  EXPECT_NEAR(at(150, 50).g, 0.25, 0.05);
  wall->set(Pose = Transform{{0, 0, -6}}, Extent = Vector3{1, 1, 50}, Transparency = 0);  // the camera is inside
  EXPECT_EQ(at(150, 50).r, 0);
}

}  // namespace
