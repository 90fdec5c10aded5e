/*
 * Runs the app against an enlarged site and measures frames while the home screen is scrolled and
 * a game's sheet is dragged. Home fills the site, builds the rig, sets the local player, starts
 * the app and lets three seconds pass, in that order. measure() then times one move and one step
 * per iteration and reports the longest.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/UniversalApp.h"
#include "bench/secondsWorked.h"
#include "engine/Background.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

constexpr std::size_t FRIENDS = 200, SORTS = 12, GAMES = 40;

void fill(site::World& world) {
  site::Person& user = world.people.at(world.userId);
  // Tops the friends up to 200 with copies of the first 40, which must exist. Friend 40 is a copy
  // of friend 0 under the id "91040"; the index in the id keeps the copies apart.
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
    // Each sort starts seven games after the previous one, so neighbouring sorts overlap but do
    // not look alike. At least 40 games are needed to fill one.
    std::rotate(games.begin(), games.begin() + 7, games.end());
    const std::string name = "Sort " + std::to_string(i);
    world.sorts.push_back({name, name, {"HomeGames"}, {games.begin(), games.begin() + GAMES}});
  }
}

// The app on Home, with its pictures coming as they are seen.
struct Home {
  Home(Vector2 size, double scale, std::map<std::string, std::string> settings = {}) {
    // The site must be full before the app reads it, so the rig is made here in the body and held
    // by pointer.
    fill(site.world);
    rig = std::make_unique<Rig>(Rig::Options{
        .viewport = size, .scale = scale, .draws = true, .settings = std::move(settings), .site = site.responder()});
    rig->host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    program = app::start(rig->engine());
    rig->advance(3);
  }
  // The move is inside the timed span, so what the app does on input or scrolling counts towards
  // the frame.
  void measure(benchmark::State& state, const std::function<void()>& move) const {
    engine::local<engine::BackgroundOptions>().isAwaited = false;
    double longest = 0;
    for (auto _ : state) {
      const double before = secondsWorked();
      move();
      rig->step();
      longest = std::max(longest, secondsWorked() - before);
    }
    state.counters["longest ms"] = longest * 1000;
  }

  site::Site site;
  std::unique_ptr<Rig> rig;
  // Declared last and so destroyed first, while the rig whose engine it runs on still exists.
  std::shared_ptr<void> program;
};

// Up and down.
void fling(benchmark::State& state, Vector2 size, double scale) {
  const Home home(size, scale);
  Object& column = home.rig->find("Loaded/Column");
  double speed = 60;
  home.measure(state, [&] {
    const double place = column.get(CanvasPosition).y;
    column.set(CanvasPosition = Vector2{0, place + speed});
    if (column.get(CanvasPosition).y == place) speed = -speed;
  });
}
BENCHMARK_CAPTURE(fling, phone, {375, 812}, 3)
    ->Name("Scroll/home/375x812x3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(fling, window, {1920, 1080}, 1)
    ->Name("Scroll/home/1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

// A finger draws the sheet with a game's page from brief to full, and back.
void drawSheet(benchmark::State& state) {
  const Home home({375, 812}, 3, {{"UniAppPercentRolloutGameDetailsPeekViewV1p5", "100"}});
  home.rig->tap(home.rig->find("Tile/Icon"));
  home.rig->advance(2);
  constexpr double LOW = 700, HIGH = 420, X = 180;
  double finger = LOW, speed = -10;
  const int contact = home.rig->press({X, finger});
  home.measure(state, [&] {
    finger += speed;
    // The finger goes from 700 to 420 in 28 frames of 10 and back in another 28. It is never
    // lifted, so the sheet stays in the drag throughout.
    if (finger <= HIGH || finger >= LOW) speed = -speed;
    home.rig->move(contact, {X, finger});
  });
}
BENCHMARK(drawSheet)->Name("Sheet/375x812x3")->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
