#include <benchmark/benchmark.h>

#include <algorithm>

#include "bench/secondsWorked.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/painting/Painter.h"
#include "shell/Shell.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace {

struct Shell {
  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .draws = true, .site = site.responder()}};
  site::StandInConsole console{site, rig.host().console};
  std::shared_ptr<void> program = shell::start(rig.engine());
  Shell() {
    rig.step();
    rig.engine().painter().screen();
  }
};

void start(benchmark::State& state) {
  for (auto _ : state) Shell();
}
BENCHMARK(start)->Name("Shell/start")->Unit(benchmark::kMillisecond);

void background(benchmark::State& state) {  // the hub, and the flight behind it
  Shell shell;
  shell.rig.pad(KeyCode::ButtonA);
  shell.rig.advance(3);
  double longest = 0;
  for (auto _ : state) {
    const double before = secondsWorked();
    shell.rig.step();
    shell.rig.engine().painter().screen();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}
BENCHMARK(background)
    ->Name("Shell/background")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600)
    ->MeasureProcessCPUTime();

void selection(benchmark::State& state) {
  Shell shell;
  shell.rig.pad(KeyCode::ButtonA);
  shell.rig.advance(3);
  shell.rig.pad(KeyCode::DPadDown);
  shell.rig.advance(1);
  bool isRight = false;
  for (auto _ : state) {
    shell.rig.pad((isRight = !isRight) ? KeyCode::DPadRight : KeyCode::DPadLeft);
    shell.rig.step();
    shell.rig.engine().painter().screen();
  }
}
BENCHMARK(selection)->Name("Shell/selection")->Unit(benchmark::kMillisecond);

void pane(benchmark::State& state) {  // from the press on a tab to its pane on the screen
  Shell shell;
  shell.rig.pad(KeyCode::ButtonA);
  shell.rig.advance(3);
  shell.rig.pad(KeyCode::ButtonB);
  shell.rig.advance(1);
  constexpr int LAST = 4;
  int tab = 0;
  bool isRight = true;
  for (auto _ : state) {
    isRight = tab == 0 || (isRight && tab < LAST);
    tab += isRight ? 1 : -1;
    shell.rig.pad(isRight ? KeyCode::ButtonR1 : KeyCode::ButtonL1);
    for (int frame = 0; frame < 2; ++frame) shell.rig.step(), shell.rig.engine().painter().screen();
    state.PauseTiming();
    shell.rig.advance(1);
    state.ResumeTiming();
  }
}
BENCHMARK(pane)->Name("Hub/pane")->Unit(benchmark::kMillisecond);

void slide(benchmark::State& state) {
  Shell shell;
  shell.rig.pad(KeyCode::ButtonA);
  shell.rig.advance(3);
  for (auto _ : state) {
    shell.rig.pad(KeyCode::ButtonX);
    for (int i = 0; i < 30; ++i) shell.rig.step(), shell.rig.engine().painter().screen();
    shell.rig.pad(KeyCode::ButtonB);
    for (int i = 0; i < 30; ++i) shell.rig.step(), shell.rig.engine().painter().screen();
  }
}
BENCHMARK(slide)->Name("Shell/slide60frames")->Unit(benchmark::kMillisecond);

}  // namespace
