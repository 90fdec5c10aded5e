#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace {

// The figure turns behind a page that covers the lower half.
void avatar(benchmark::State& state, Vector2 viewport, double scale) {
  Engine engine;
  engine.host().screen.viewport.set(viewport);
  engine.host().screen.scale.set(scale);
  const ObjectRef model = create(Kind::Model);
  engine::shapeFigure(*model, {}, RigType::R15);
  model->setParent(&engine.scene().world());
  engine.scene().camera().set(Pose = looking({0, -0.2, -13}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50);
  const ObjectRef page = create(
      Kind::Frame, {BackgroundColor = Color{1, 1, 1}, Size = Length2(1, 0, 0.5, 0), Position = Length2(0, 0, 0.5, 0)});
  create(Kind::ScreenLayer, {}, {page})->setParent(&engine.root());
  double angle = 0, slowest = 0;
  for (auto _ : state) {
    const auto begun = std::chrono::steady_clock::now();
    engine::moveModel(*model, turned({0, angle += 1, 0}));
    engine.step(1.0 / 60);
    slowest =
        std::max(slowest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begun).count());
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

// The camera flies through 300 solids.
void zone(benchmark::State& state, Vector2 viewport) {
  Engine engine;
  engine.host().screen.viewport.set(viewport);
  for (int i = 0; i < 300; ++i) {
    const auto at = [i](int step) { return double((i * step) % 200) - 100; };
    const double height = 4 + i % 37;
    create(Kind::Solid, {Extent = Vector3{4.0 + i % 9, height, 4.0 + i % 8}, Tint = Color{0.3 + i % 6 * 0.1, 0.5, 0.7},
                         Pose = Transform{{at(67), height / 2, at(131)}}})
        ->setParent(&engine.scene().world());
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
BENCHMARK_CAPTURE(zone, whole, Vector2{1920, 1080})->Name("Stage/zone")->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(zone, small, Vector2{480, 270})
    ->Name("Stage/zone/small")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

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
