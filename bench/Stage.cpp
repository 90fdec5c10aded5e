#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Look.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "engine/web/Web.h"
#include "site/Site.h"

namespace {

// In the things of the stand-in site.
AvatarDescription outfit(std::size_t number) {
  const auto id = [number](int first, std::size_t count) {
    return std::to_string(std::size_t(first) + number * 7 % count);
  };
  return {.assets = {{"HatAccessory", id(10001, 54)},
                     {"HairAccessory", id(10055, 28)},
                     {"Face", id(10097, 25)},
                     {"Shirt", id(10122, 36)},
                     {"Pants", id(10178, 28)},
                     {"BackAccessory", id(10272, 21)}}};
}

ObjectRef dressedFigure(Engine& engine, site::Site& site) {
  engine.web().respond(site.responder());
  ObjectRef model;
  engine.scene().avatars.buildAvatar(outfit(1)).andThen([&](const ObjectRef& made) { model = made; });
  while (!model) engine.step(1.0 / 60);
  model->setParent(&engine.scene().world());
  engine.scene().camera().set(Pose = looking({0, -0.2, -13}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50);
  for (int i = 0; i < 10; ++i) engine.step(1.0 / 60);
  return model;
}

double millisecondsOf(Engine& engine) {  // a frame takes
  const auto begun = std::chrono::steady_clock::now();
  engine.step(1.0 / 60);
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begun).count();
}

// The figure turns behind a page that covers the lower half.
void avatar(benchmark::State& state, Vector2 viewport, double scale) {
  Engine engine;
  engine.host().screen.viewport.set(viewport);
  engine.host().screen.scale.set(scale);
  site::Site site;
  const ObjectRef model = dressedFigure(engine, site);
  const ObjectRef page = create(
      Kind::Frame, {BackgroundColor = Color{1, 1, 1}, Size = Length2(1, 0, 0.5, 0), Position = Length2(0, 0, 0.5, 0)});
  create(Kind::ScreenLayer, {}, {page})->setParent(&engine.root());
  double angle = 0, slowest = 0;
  for (auto _ : state) {
    engine::moveModel(*model, turned({0, angle += 1, 0}));
    slowest = std::max(slowest, millisecondsOf(engine));
  }
  state.counters["slowest"] = slowest;
}
BENCHMARK_CAPTURE(avatar, phone, Vector2{375, 812}, 3)
    ->Name("Stage/avatar/phone")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(avatar, television, Vector2{1920, 1080}, 1)
    ->Name("Stage/avatar/television")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

// Ten times another outfit, 0.2 s apart.
void dress(benchmark::State& state) {
  Engine engine;
  engine.host().screen.viewport.set({375, 812});
  engine.host().screen.scale.set(3);
  site::Site site;
  const ObjectRef model = dressedFigure(engine, site);
  std::size_t number = 1;
  double slowest = 0;
  for (auto _ : state) {
    (void)engine.scene().avatars.apply(model->find("Humanoid")->ref(), outfit(++number));
    for (int i = 0; i < 12; ++i) slowest = std::max(slowest, millisecondsOf(engine));
  }
  state.counters["slowest"] = slowest;
}
BENCHMARK(dress)->Name("Stage/dress")->Unit(benchmark::kMillisecond)->Iterations(10);

// The camera flies through 300 solids.
void zone(benchmark::State& state, double blur) {
  Engine engine;
  engine.host().screen.viewport.set({1920, 1080});
  engine.scene().lighting().set(Blur = blur);
  const auto sharpEdges = share(engine::SolidLook{.roundness = 0});
  for (int i = 0; i < 300; ++i) {
    const auto at = [i](int step) { return double((i * step) % 200) - 100; };
    const double height = 4 + i % 37;
    const ObjectRef solid = create(
        Kind::Solid, {Extent = Vector3{4.0 + i % 9, height, 4.0 + i % 8}, Tint = Color{0.3 + i % 6 * 0.1, 0.5, 0.7},
                      Pose = Transform{{at(67), height / 2, at(131)}}});
    engine::setLook(*solid, sharpEdges);
    solid->setParent(&engine.scene().world());
  }
  engine.scene().camera().set(FieldOfView = 70);
  double angle = 0;
  for (auto _ : state) {
    angle += 0.01;
    const Vector3 from{110 * std::sin(angle), 45, 110 * std::cos(angle)};
    engine.scene().camera().set(Pose = looking(from, Vector3{0, 12, 0} - from, {0, 1, 0}));
    engine.step(1.0 / 60);
  }
}
BENCHMARK_CAPTURE(zone, sharp, 0)->Name("Stage/zone")->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(zone, blurred, 10)->Name("Stage/zone/blurred")->Unit(benchmark::kMillisecond)->Iterations(600);

void still(benchmark::State& state) {
  Engine engine;
  const ObjectRef model = create(Kind::Model);
  engine::shapeFigure(*model, {}, RigType::R15);
  model->setParent(&engine.scene().world());
  engine.scene().camera().set(Pose = looking({0, -0.2, -13}, {0, 0, 1}, {0, 1, 0}));
  for (int i = 0; i < 10; ++i) engine.step(1.0 / 60);
  for (auto _ : state) engine.step(1.0 / 60);
}
BENCHMARK(still)->Name("Stage/still")->Unit(benchmark::kMicrosecond);

}  // namespace
