#include <gtest/gtest.h>

#include "drawing/Cairo.h"
#include "engine/Rig.h"
#include "engine/painting/Painter.h"
#include "engine/painting/WorldPicture.h"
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

Shared<engine::Painting> plain(double red, double green, double blue) {  // clear on its left half
  return share(engine::Painting(
      [=](cairo_t* cairo) {
        cairo_set_source_rgb(cairo, red, green, blue);
        cairo_rectangle(cairo, 0.5, 0, 0.5, 1);
        cairo_fill(cairo);
      },
      16));
}

class BodiesTest : public testing::Test {
 protected:
  BodiesTest() {
    engine::shapeFigure(*figure, {}, RigType::R15);
    engine::moveModel(*figure, turned({8, 30, 4}));
    for (const ObjectRef& object : {figure, ball, glass}) object->setParent(stage.get());
    engine::setLook(
        *ball,
        share(engine::SolidLook{
            .painting = plain(0.2, 0.6, 0.3),
            .shape = share(engine::turnedOutline({{0, -0.5}, {0.35, -0.35}, {0.5, 0}, {0.35, 0.35}, {0, 0.5}}))}));
  }
  drawing::Bitmap draw(engine::WorldPicture& picture) {
    picture.update(*stage, *camera, {.sky = engine::WorldSky()}, 333, 250);
    return picture.picture()->bitmap;
  }

  Rig rig;
  engine::Workers workers;
  const ObjectRef stage = create(Kind::Model), figure = create(Kind::Model);
  const ObjectRef ball = create(Kind::Solid, {Extent = Vector3{2, 1, 2}, Pose = Transform{{0, 2.5, 0}}});
  const ObjectRef glass = create(
      Kind::Solid, {Extent = Vector3{3, 3, 0.2}, Pose = Transform{{1.5, 0, -3}}, Transparency = 0.6, Tint = Color()});
  const ObjectRef camera = create(Kind::Camera, {Pose = looking({0, 0, -9}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50});
};

TEST_F(BodiesTest, WhatIsDrawnInPartsLooksLikeTheWhole) {
  engine::WorldPicture kept(workers), fresh(workers);
  draw(kept);
  for (const ObjectRef& moved : {ball, glass}) {
    moved->set(Pose = Transform{moved->get(Pose).position + Vector3{-0.7, 0.3, 0}});
    draw(kept);
  }
  EXPECT_EQ(draw(kept).pixels, draw(fresh).pixels);
}

TEST_F(BodiesTest, EveryProcessorDrawsTheSame) {
  std::vector<engine::WorldBody> bodies;
  const auto add = [&](const ObjectRef& solid, const Shared<engine::Shape>& shape, bool isSoft) {
    bodies.push_back({.shape = shape,
                      .texture = engine::lookOf(*ball)->painting->texture,
                      .pose = solid->get(Pose),
                      .scale = {2, 1.5, 1},
                      .tint = {0.9, 0.4, 0.2},
                      .opacity = 1 - solid->get(Transparency),
                      .isSoft = isSoft});
  };
  engine::WorldPicture picture(workers);
  draw(picture);
  for (Object* const solid : engine::solidsOf(*figure)) add(solid->ref(), engine::lookOf(*ball)->shape, false);
  add(glass, share(engine::boxOf({.extent = {1, 1, 1}, .radius = 0.2, .steps = 3})), true);
  const engine::WorldLight light{.direction = {0.3, -0.6, 0.7},
                                 .spots = {{{0, 6, 0}, 10}},
                                 .sky = engine::WorldSky{{0.5, 0.7, 0.9}, {0.9, 0.9, 1}, 6, 12},
                                 .filter = {0.1, 0.2, -0.3, {0.9, 0.8, 1}}};
  const auto draw = [&](engine::BandDrawer* drawsBands) {
    drawing::Bitmap picture(333, 250);
    engine::WorldRaster(workers, drawsBands)
        .draw(bodies, {camera->get(Pose), 50}, light, {0, 0, picture.width, picture.height}, picture);
    return picture.pixels;
  };
  EXPECT_EQ(draw(engine::drawBand), draw(engine::drawBandPlainly));
}

TEST(World, APaintingLiesOnTheTintAndStaysUntilTheNextIsDrawn) {
  Rig rig({.viewport = {100, 100}, .draws = true});
  const ObjectRef box = create(Kind::Solid, {Extent = Vector3{4, 4, 4}, Tint = Color{0, 0, 1}});
  const auto paint = [](Object& solid, Shared<engine::Painting> painting) {
    engine::setLook(solid, share(engine::SolidLook{.painting = std::move(painting)}));
  };
  paint(*box, plain(1, 0, 0));
  const ObjectRef copy = box->clone();
  box->destroy();
  engine::Scene& scene = rig.engine().scene();
  copy->setParent(&scene.world());
  scene.camera().set(Pose = looking({0, 0, -6}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50);
  const auto colors = [&] {  // left and right of the middle
    const std::uint32_t* const row = rig.engine().painter().drawn().row(50);
    const auto strongest = [](std::uint32_t pixel) {
      return (pixel >> 16 & 255) > 100 ? 'r' : (pixel >> 8 & 255) > 100 ? 'g' : 'b';
    };
    return std::string{strongest(row[35]), strongest(row[65])};
  };
  rig.step();
  EXPECT_EQ(colors(), "br");
  paint(*copy, plain(0, 1, 0));
  rig.step();
  EXPECT_EQ(colors(), "br");
  rig.step();
  EXPECT_EQ(colors(), "bg");
}

// A red box in the middle of the world.
class StageTest : public testing::Test {
 protected:
  StageTest() {
    box->setParent(&scene.world());
    scene.camera().set(Pose = looking({0, 0, -6}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50);
  }
  Color at(int x, int y) {
    rig.step();
    const std::uint32_t pixel = rig.engine().painter().screen().row(y)[x];
    return rgb(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255);
  }

  Rig rig{{.viewport = {100, 100}, .draws = true}};
  engine::Scene& scene = rig.engine().scene();
  const ObjectRef box = create(Kind::Solid, {Extent = Vector3{2, 2, 2}, Tint = Color{0.8, 0, 0}});
};

TEST_F(StageTest, FogHidesAndFiltersChangeWhatIsSeen) {
  const Color before = at(50, 50);
  EXPECT_GT(before.r, before.g + 0.5);
  scene.lighting().set(FogColor = Color{0, 0, 1}, FogStart = 1, FogEnd = 2);
  EXPECT_EQ(at(50, 50), (Color{0, 0, 1}));
  scene.lighting().set(FogEnd = 0, Saturation = -1, Blur = 20);
  const Color grey = at(50, 50);
  EXPECT_NEAR(grey.r, grey.b, 0.01);
  scene.lighting().set(Brightness = -1);
  EXPECT_EQ(at(50, 50), Color());
}

TEST_F(StageTest, ABurstFliesAndEnds) {
  const ObjectRef emitter =
      create(Kind::Emitter, {Rate = 300, Duration = 0.5, Speed = 3, Tint = Color{0, 1, 0}, EndTint = Color{0, 1, 0}});
  emitter->setParent(box.get());
  rig.advance(0.2);
  EXPECT_GT(at(50, 50).g, 0.3);
  emitter->set(Enabled = false);
  rig.advance(0.1);
  EXPECT_TRUE(rig.engine().painter().isDirty());
  rig.advance(1);
  EXPECT_FALSE(rig.engine().painter().isDirty()) << "Nothing moves any more";
  EXPECT_EQ(at(50, 50).g, 0);
}

TEST_F(StageTest, WhatGoesWhileTheScreenIsTurnedLeavesNothing) {
  rig.host().screen.viewport.set({200, 50});
  box->set(Extent = Vector3{20, 20, 1});
  EXPECT_GT(at(190, 25).r, 0.3);
  rig.host().screen.viewport.set({50, 200});
  box->set(Transparency = 1);
  EXPECT_EQ(at(25, 190).r, at(25, 10).r);
}

}  // namespace
