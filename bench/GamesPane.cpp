/*
 * Starts the shell as on a console, walks to the pane with gamepad presses and then steers at
 * random, timing every frame itself. The one iteration covers 600 moves of 8 frames, 4800 in all.
 */
#include <benchmark/benchmark.h>

#include <random>

#include "bench/secondsWorked.h"
#include "engine/Rig.h"
#include "shell/Shell.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace {

// The selection goes through the Games pane's rows of pictures, 600 moves as fast as a thumb: the slowest frame.
void run(benchmark::State& state) {
  site::Site site;
  Rig rig({.viewport = {1920, 1080}, .draws = true, .site = site.responder()});
  // The device kind and the console are set before the shell starts on this engine.
  rig.host().device.kind = engine::Platform::XboxOne;
  const site::StandInConsole console(site, rig.host().console);
  const auto program = shell::start(rig.engine());
  rig.advance(0.5);
  for (const KeyCode key :
       {KeyCode::ButtonA, KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::DPadDown}) {
    rig.pad(key);
    rig.advance(1);
  }
  for (auto _ : state) {
    // The fixed seed gives every run the same path.
    std::mt19937 random(7);
    double slowest = 0, all = 0;
    int frames = 0;
    for (int move = 0; move < 600; ++move) {
      // Right stands three times among six, so the path drifts right by about one press in three.
      constexpr std::array WAYS = {KeyCode::DPadRight, KeyCode::DPadRight, KeyCode::DPadRight,
                                   KeyCode::DPadLeft,  KeyCode::DPadDown,  KeyCode::DPadUp};
      rig.pad(WAYS.at(random() % WAYS.size()));
      for (int frame = 0; frame < 8; ++frame) {
        const double before = secondsWorked();
        rig.step();
        const double seconds = secondsWorked() - before;
        slowest = std::max(slowest, seconds);
        all += seconds;
        ++frames;
      }
    }
    // With UseManualTime the library reports this value, the slowest frame, instead of the time
    // the loop took.
    state.SetIterationTime(slowest);
    state.counters["mean_ms"] = 1000 * all / frames;
  }
}
BENCHMARK(run)->Name("Hub/selection")->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
