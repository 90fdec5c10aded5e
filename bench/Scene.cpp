#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"

namespace {

// A figure that moves in a view of 300 x 300 at twice the resolution.
void DrawFigure(benchmark::State& state) {
  Engine engine;
  engine.host().screen.viewport.set({300, 300});
  engine.host().screen.scale.set(2);
  const ObjectRef model = create(Kind::Model);
  engine::shapeFigure(*model, {}, RigType::R15);
  const ObjectRef camera = create(Kind::Camera, {Pose = looking({0, 0, -5}, {0, 0, 1}, {0, 1, 0})});
  const ObjectRef view = create(Kind::SceneView, {Size = Length2(1, 0, 1, 0), SceneCamera = camera}, {model, camera});
  create(Kind::ScreenLayer, {}, {view})->setParent(&engine.root());
  double angle = 0;
  for (auto _ : state) {
    engine::rebuildJoints(*model, {{"LeftUpperArm", {{angle += 1, 0, 0}}}});
    benchmark::DoNotOptimize(engine.painter().screen());
  }
}
BENCHMARK(DrawFigure)->Unit(benchmark::kMicrosecond);

}  // namespace
