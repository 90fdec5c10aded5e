#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "drawing/Cairo.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Look.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace {

// Striped from head to foot.
void dress(const Object& figure) {
  const auto stripes = share(engine::Painting([](cairo_t* cairo) {
    cairo_set_source_rgb(cairo, 0.2, 0.5, 0.8);
    for (double y = 0.1; y < 1; y += 0.25) cairo_rectangle(cairo, 0, y, 1, 0.11);
    cairo_fill(cairo);
  }));
  const auto look = share(engine::SolidLook{.painting = stripes});
  for (Object* const solid : engine::solidsOf(figure)) engine::setLook(*solid, look);
}

// The figure turns behind a page that covers the lower half.
void avatar(benchmark::State& state, Vector2 viewport, double scale) {
  Engine engine;
  engine.host().screen.viewport.set(viewport);
  engine.host().screen.scale.set(scale);
  const ObjectRef model = create(Kind::Model);
  engine::shapeFigure(*model, {}, RigType::R15);
  dress(*model);
  model->setParent(&engine.scene().world());
  engine.scene().camera().set(Pose = looking({0, -0.2, -13}, {0, 0, 1}, {0, 1, 0}), FieldOfView = 50);
  for (int i = 0; i < 10; ++i) engine.step(1.0 / 60);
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
