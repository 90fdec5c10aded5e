/*
 * Measures the engine's layout, scrolling and object handling directly, without components or a
 * store. Most benchmarks build their rows once, put them on a phone-sized screen with screenOf()
 * and settle them with a first update or step before the clock starts. The loops then change one
 * attribute and bring the result about by reading a position, by updating the layouter or by
 * stepping a whole frame; the last two make and destroy objects instead.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/layout/Layouter.h"

namespace {

// The layer hangs from the engine's root, so a caller may drop the returned reference, as
// LayoutOne does.
ObjectRef screenOf(Engine& engine, const std::vector<ObjectRef>& children) {
  engine.host().screen.viewport.set({375, 667});
  const ObjectRef layer = create(Kind::ScreenLayer, {}, children);
  layer->setParent(&engine.root());
  return layer;
}

// One text changes its height in a list of fitted rows, and every row stands right again.
void LayoutOne(benchmark::State& state) {
  Engine engine;
  std::vector<ObjectRef> rows;
  for (int i = 0; i < state.range(0); ++i) {
    const ObjectRef text = create(Kind::TextLabel, {Size = Length2(1, 0, 0, 20)});
    // The row's own height is 0 and FitContent takes it from the text, so a text growing from 20
    // to 40 pushes all rows below it down by 20.
    rows.push_back(
        create(Kind::Frame, {Size = Length2(1, 0, 0, 0), FitContent = Axis::Y, Layout = Arrange::List}, {text}));
  }
  const ObjectRef list =
      create(Kind::ScrollingFrame, {Size = Length2(1, 0, 1, 0), FitCanvas = Axis::Y, Layout = Arrange::List}, rows);
  screenOf(engine, {list});
  engine.layouter().update();
  // The middle one: with 1000 rows it is number 500, and 499 rows below have to move.
  Object& text = *rows[rows.size() / 2]->children().front();
  double height = 20;
  for (auto _ : state) {
    height = height == 20 ? 40 : 20;
    text.set(Size = Length2(1, 0, 0, height));
    // No update is called in this loop; asking for the last row's position is what brings the
    // layout up to date. DoNotOptimize keeps the compiler from dropping the unused result.
    benchmark::DoNotOptimize(rows.back()->get(PositionOnScreen));
  }
}
BENCHMARK(LayoutOne)->Arg(1000)->Unit(benchmark::kMicrosecond);

// A new width for a list of rows of 4 boxes each: everything stands anew.
void LayoutAll(benchmark::State& state) {
  Engine engine;
  std::vector<ObjectRef> rows;
  for (int i = 0; i < state.range(0); ++i) {
    const ObjectRef icon = create(Kind::ImageLabel, {Size = Length2(0, 20, 0, 20)});
    const ObjectRef title = create(Kind::Frame, {Size = Length2(1, -60, 0, 20), Position = Length2(0, 30, 0, 0)});
    const ObjectRef badge = create(
        Kind::Frame, {Size = Length2(0, 20, 0, 20), Position = Length2(1, 0, 0.5, 0), AnchorPoint = Vector2{1, 0.5}});
    rows.push_back(create(Kind::Frame, {Size = Length2(1, 0, 0, 40)}, {icon, title, badge}));
  }
  const ObjectRef list =
      create(Kind::ScrollingFrame, {Size = Length2(1, 0, 1, 0), FitCanvas = Axis::Y, Layout = Arrange::List}, rows);
  screenOf(engine, {list});
  double width = 0;
  for (auto _ : state) {
    // Alternates between 365 and 375 wide, so no round repeats the last width and finds nothing to
    // do.
    list->set(Size = Length2(1, width = width == 0 ? -10 : 0, 1, 0));
    engine.layouter().update();
  }
}
BENCHMARK(LayoutAll)->Arg(1000)->Unit(benchmark::kMicrosecond);

// A frame of scrolling through a long list, from input to picture. What lies outside the window costs nothing.
void Scroll(benchmark::State& state) {
  Engine engine;
  std::vector<ObjectRef> rows;
  for (int i = 0; i < state.range(0); ++i) {
    const ObjectRef picture = create(Kind::Frame, {Size = Length2(0, 40, 0, 40), Position = Length2(0, 10, 0, 10)});
    const ObjectRef name = create(Kind::TextLabel, {Size = Length2(1, -70, 0, 20), Position = Length2(0, 60, 0, 10),
                                                    Text = "Row " + std::to_string(i), TextSize = 18});
    const ObjectRef line = create(Kind::TextLabel, {Size = Length2(1, -70, 0, 16), Position = Length2(0, 60, 0, 32),
                                                    Text = "Was here a moment ago", TextSize = 14});
    rows.push_back(create(Kind::Frame, {Size = Length2(1, 0, 0, 60)}, {picture, name, line}));
  }
  const ObjectRef list =
      create(Kind::ScrollingFrame, {Size = Length2(1, 0, 1, 0), FitCanvas = Axis::Y, Layout = Arrange::List}, rows);
  screenOf(engine, {list});
  // The extent and the window size read below are results of layout, so a frame has to run first.
  engine.step(0);
  const double end = list->get(CanvasExtent).y - list->get(WindowSize).y;
  double position = 0;
  for (auto _ : state) {
    // Goes back to the top before the end is passed, so every round really moves. 100 rows of 60
    // in a window of 667 leave 5333 to scroll: the last position is 5320, and the next would be
    // 5360.
    position = position + 40 < end ? position + 40 : 0;
    list->set(CanvasPosition = Vector2{0, position});
    engine.step(1.0 / 60);
  }
}
BENCHMARK(Scroll)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

// Objects are made, written and joined.
void CreateObjects(benchmark::State& state) {
  Engine engine;
  // Built once outside the loop, so the rounds measure making objects and not collecting
  // attributes.
  const Attributes attributes = {Name = "Row", Size = Length2(1, 0, 0, 20), LayoutOrder = 3,
                                 BackgroundTransparency = 1.0, BackgroundColor = rgb(1, 2, 3)};
  for (auto _ : state) {
    state.PauseTiming();
    const ObjectRef layer = screenOf(engine, {});
    state.ResumeTiming();
    for (int i = 0; i < state.range(0); ++i) {
      create(Kind::Frame, attributes)->setParent(layer.get());
    }
    // Clearing away is off the clock, and each round starts without the objects of the one before.
    state.PauseTiming();
    layer->destroy();
    engine.step(0);
    state.ResumeTiming();
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(CreateObjects)->Arg(4000)->Unit(benchmark::kMicrosecond);

// The same, and gone again within the frame.
void CreateAndDestroy(benchmark::State& state) {
  Engine engine;
  for (auto _ : state) {
    const ObjectRef layer = screenOf(engine, {});
    for (int i = 0; i < state.range(0); ++i) create(Kind::Frame, {Name = "Row"})->setParent(layer.get());
    // Destroyed before the step, so no frame ever runs with these objects in place. Unlike in
    // CreateObjects, the layer, the destruction and the step are all timed.
    layer->destroy();
    engine.step(0);
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(CreateAndDestroy)->Arg(4000)->Unit(benchmark::kMicrosecond);

}  // namespace
