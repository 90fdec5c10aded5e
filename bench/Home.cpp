#include <benchmark/benchmark.h>

#include <algorithm>

#include "app/UniversalApp.h"
#include "bench/secondsWorked.h"
#include "engine/Background.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

constexpr std::size_t FRIENDS = 200, SORTS = 12, GAMES = 40;

void fill(site::World& world) {
  site::Person& user = world.people.at(world.userId);
  for (std::size_t i = user.friends.size(); i < FRIENDS; ++i) {
    site::Person copy = world.people.at(user.friends[i % 40]);
    copy.id = "9" + std::to_string(1000 + i);
    user.friends.push_back(copy.id);
    world.people.emplace(copy.id, std::move(copy));
  }
  std::vector<UniverseId> games;
  for (const auto& [id, game] : world.games) games.push_back(id);
  world.sorts.clear();
  for (std::size_t i = 0; i < SORTS; ++i) {
    std::rotate(games.begin(), games.begin() + 7, games.end());
    const std::string name = "Sort " + std::to_string(i);
    world.sorts.push_back({name, name, {"HomeGames"}, {games.begin(), games.begin() + GAMES}});
  }
}

// Home is flung through, up and down, with its pictures coming as they are seen.
void fling(benchmark::State& state, Vector2 size, double scale) {
  site::Site site;
  fill(site.world);
  Rig rig({.viewport = size, .scale = scale, .draws = true, .site = site.responder()});
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  const auto program = app::start(rig.engine());
  rig.advance(3);
  engine::local<engine::BackgroundOptions>().isAwaited = false;
  Object& column = rig.find("Loaded/Column");
  double speed = 60, longest = 0;
  for (auto _ : state) {
    const double place = column.get(CanvasPosition).y, before = secondsWorked();
    column.set(CanvasPosition = Vector2{0, place + speed});
    if (column.get(CanvasPosition).y == place) speed = -speed;
    rig.step();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}
BENCHMARK_CAPTURE(fling, phone, {375, 812}, 3)
    ->Name("Scroll/home/375x812x3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(fling, window, {1920, 1080}, 1)
    ->Name("Scroll/home/1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

}  // namespace
