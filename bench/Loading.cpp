#include <benchmark/benchmark.h>

#include "engine/Rig.h"
#include "loading_screen/LoadingScript.h"
#include "site/Site.h"

namespace {

// One frame of a game that loads: the background pans, blocks move, counts go up, and all is drawn.
void loadingFrame(benchmark::State& state) {
  constexpr double ENTRANCE = 2;  // blocks are under way, names and picture have come
  site::Site site;
  Rig rig({.viewport = {1920, 1080}, .draws = true, .site = site.responder()});
  engine::Game& game = rig.host().game;
  game.placeId.set("2001");
  const loading_screen::LoadingScript loadingScript;
  rig.advance(ENTRANCE);
  for (auto _ : state) {
    game.instances.set(game.instances.get() + 31);
    game.bricks.set(game.bricks.get() + 17);
    rig.step();
  }
}
BENCHMARK(loadingFrame)->Name("Frame/loading")->Unit(benchmark::kMillisecond);

}  // namespace
