#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace {

TEST(World, StandsBehindAllLayers) {
  Rig rig({.viewport = {375, 812}, .scale = 2, .draws = true});
  const ObjectRef model = create(Kind::Model);
  engine::shapeFigure(*model, {}, RigType::R15);
  engine::Scene& scene = rig.engine().scene();
  model->setParent(&scene.world());
  scene.camera().set(Pose = looking({0, 0, -9}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50);
  const ObjectRef box = create(Kind::Frame, {BackgroundColor = Color{1, 1, 1}, BorderSizePixel = 0,
                                             Size = Length2(1, 0, 0, 300), Position = Length2(0, 0, 1, -300)});
  create(Kind::ScreenLayer, {}, {box})->setParent(&rig.engine().root());
  rig.step();
  engine::moveModel(*model, turned({8, 30, 4}));
  rig.picture("world.png");
  rig.step();
  (void)rig.engine().painter().takeChanges();
  engine::moveModel(*model, turned({8, 31, 4}));
  rig.step();
  const std::vector<engine::PixelRect> changed = rig.engine().painter().takeChanges();
  ASSERT_EQ(changed.size(), 1u);
  EXPECT_LT(changed.front().height(), 1200) << "Only where the figure was and is";

  box->set(Size = Length2(1, 0, 1, 0), Position = Length2());
  rig.step();
  (void)rig.engine().painter().takeChanges();
  engine::moveModel(*model, {});
  rig.step();
  EXPECT_TRUE(rig.engine().painter().takeChanges().empty()) << "A page that covers the world lets it rest";
}

}  // namespace
