/*
 * Measures whole frames, drawing included, for scenes from a page at rest to hundreds of pictures
 * arriving together. Running is a Rig with a layer to hang objects in; most scenes call rest()
 * first, so that loading and first drawing are over before the clock starts. Then each round
 * changes an attribute and calls frame(), and report() publishes the longest one.
 */
#include <benchmark/benchmark.h>

#include "bench/HomePage.h"
#include "bench/secondsWorked.h"
#include "engine/Background.h"
#include "engine/painting/Painter.h"

namespace {

using enum Kind;

struct Screen {
  Vector2 size;
  double scale;
};
constexpr Screen PHONE{{375, 667}, 3};
constexpr Screen LARGE_PHONE{{375, 812}, 3};
constexpr Screen WINDOW{{1920, 1080}, 1};

// A program in real time: frames do not wait for what runs in the background.
class Running : public Rig {
 public:
  explicit Running(const Screen& screen)
      : Rig({.viewport = screen.size, .scale = screen.scale, .draws = true, .site = pictures()}) {
    engine::local<engine::BackgroundOptions>().isAwaited = false;
    layer->setParent(&engine().root());
  }

  // Only the step lies between the two readings. What a scene sets beforehand counts in the
  // library's time but not in longest.
  void frame() {
    const double before = secondsWorked();
    step();
    longest = std::max(longest, secondsWorked() - before);
  }
  void rest() {
    // Waits for a run of frames without changes to paint: 60 from the start, or 59 after a change,
    // since the reset to 0 is followed by the loop's increment. A scene that keeps changing would
    // never leave this loop.
    for (int still = 0; still < 60; ++still) {
      step();
      if (!engine().painter().takeChanges().empty()) still = 0;
    }
  }
  void report(benchmark::State& state) const { state.counters["longest ms"] = longest * 1000; }

  ObjectRef layer = create(ScreenLayer);
  double longest = 0;
};

// Nothing changes.
void still(benchmark::State& state) {
  Running program(PHONE);
  const HomePage home(PHONE.size.x);
  home.page->setParent(program.layer.get());
  program.rest();
  for (auto _ : state) program.step();
}
BENCHMARK(still)->Name("Frame/still")->Unit(benchmark::kMicrosecond);

// A sheet with a shadow is pulled up and down over a page.
void sheet(benchmark::State& state) {
  Running program(PHONE);
  const HomePage home(PHONE.size.x);
  home.page->setParent(program.layer.get());
  // The sheet is 16 wider than the screen and starts 8 to its left, leaving room for the shadow.
  // The body is inset by 8, so on a 375 wide screen it is 391 - 16 = 375 wide and fits exactly.
  const ObjectRef body = create(ImageLabel, {Size = Length2(1, -16, 1, -8), Position = Length2(0, 8, 0, 8),
                                             Image = "UniApp/buttons/buttonFill", SliceCenter = {8, 8, 9, 9}});
  const ObjectRef sheet = create(ImageLabel,
                                 {Position = Length2(0, -8, 1, 0), AnchorPoint = Vector2{0, 1}, ImageColor = Color(),
                                  Image = "UniApp/9-slice/gr-shadow-strong", SliceCenter = Rect(20, 20, 32, 32)},
                                 {body});
  sheet->setParent(program.layer.get());
  program.rest();
  double way = 0;
  for (auto _ : state) {
    way += 0.013;
    // The height swings between 0.1 and 0.9 of the screen, about 483 frames for a full round. The
    // anchor at the bottom edge makes the sheet grow upwards.
    sheet->set(Size = Length2(1, 16, 0.5 - 0.4 * std::cos(way), 0));
    program.frame();
  }
  program.report(state);
}
BENCHMARK(sheet)->Name("Frame/sheet")->Unit(benchmark::kMillisecond);

// One page slides in over the other.
void slide(benchmark::State& state, const Screen& screen) {
  Running program(screen);
  const HomePage below(screen.size.x);
  const HomePage above(screen.size.x);
  below.page->setParent(program.layer.get());
  above.page->setParent(program.layer.get());
  // Scrolled on, so that the two pages show different rows.
  above.list->set(CanvasPosition = Vector2{0, 400});
  program.rest();
  double way = 0;
  for (auto _ : state) {
    way += 0.017;
    // Runs from 1, just outside on the right, to 0, fully covering, in about 185 frames, and back.
    above.page->set(Position = Length2(0.5 + 0.5 * std::cos(way), 0, 0, 0));
    program.frame();
  }
  program.report(state);
}
BENCHMARK_CAPTURE(slide, window, WINDOW)->Name("Frame/slide/1920x1080")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(slide, phone, LARGE_PHONE)->Name("Frame/slide/375x812x3")->Unit(benchmark::kMillisecond);

// A fresh home page is flung through while its pictures come.
void fling(benchmark::State& state, const Screen& screen) {
  Running program(screen);
  const HomePage home(screen.size.x);
  home.page->setParent(program.layer.get());
  // A single step instead of rest(), so that pictures are still arriving while the page is
  // scrolled.
  program.step();
  double speed = 60;
  for (auto _ : state) {
    const double before = home.list->get(CanvasPosition).y;
    home.list->set(CanvasPosition = Vector2{0, before + speed});
    if (home.list->get(CanvasPosition).y == before) speed = -speed;
    program.frame();
  }
  program.report(state);
}
BENCHMARK_CAPTURE(fling, window, WINDOW)->Name("Frame/fling/1920x1080")->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(fling, phone, LARGE_PHONE)
    ->Name("Frame/fling/375x812x3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

// 500 pictures arrive in one frame, and are shown in the next ones.
void arrival(benchmark::State& state) {
  constexpr int COUNT = 500;
  Running program(PHONE);
  std::vector<ObjectRef> rows;
  for (int i = 0; i < COUNT; ++i) rows.push_back(create(ImageLabel));
  const ObjectRef grid = create(
      ScrollingFrame,
      {Size = Length2(1, 0, 1, 0), Layout = Arrange::Grid, CellSize = Length2(0, 60, 0, 60), FitCanvas = Axis::Y},
      rows);
  grid->setParent(program.layer.get());
  program.step();
  int number = 0;
  for (auto _ : state) {
    state.PauseTiming();
    program.rest();
    // The number runs on through the rounds, 1 to 500 and then 501 to 1000, so no address is asked
    // for twice.
    for (const ObjectRef& row : rows) row->set(Image = "https://pictures.example/" + std::to_string(++number));
    program.step();
    state.ResumeTiming();
    program.frame();
    state.PauseTiming();
    // These frames are off the library's clock, yet frame() still notes their length, so "longest
    // ms" covers 31 frames of each round.
    for (int i = 0; i < 30; ++i) program.frame();
    state.ResumeTiming();
  }
  program.report(state);
}
BENCHMARK(arrival)->Name("Frame/pictures")->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
