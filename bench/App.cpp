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

struct FullSite : site::Site {
  FullSite() {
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
      world.sorts.push_back({name, name, {"HomeGames", "Games"}, {games.begin(), games.begin() + GAMES}});
    }
  }
};

struct Screen {
  Vector2 size;
  double scale;
};
constexpr Screen PHONE{{375, 812}, 3}, WINDOW{{1920, 1080}, 1};

using Settings = std::map<std::string, std::string>;

// The app, up to its first drawn page: Home, with its pictures still to come.
struct App {
  App(FullSite& site, const Screen& screen, Settings settings = {})
      : rig({.viewport = screen.size,
             .scale = screen.scale,
             .draws = true,
             .settings = std::move(settings),
             .site = site.responder()}) {
    engine::local<engine::BackgroundOptions>().isAwaited = false;
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    program = app::start(rig.engine());
    while (!rig.engine().root().findBelow("GameDisplay")) rig.step();
  }
  void tap(const char* path) { rig.tap(rig.find(path)); }

  Rig rig;
  std::shared_ptr<void> program;
};

void start(benchmark::State& state, const Screen& screen) {
  FullSite site;
  for (auto _ : state) App(site, screen);
}
BENCHMARK_CAPTURE(start, phone, PHONE)->Name("Start/app/375x812x3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(start, window, WINDOW)->Name("Start/app/1920x1080")->Unit(benchmark::kMillisecond);

// One drawn frame after each `move`.
void measure(benchmark::State& state, App& app, const std::function<void()>& move) {
  double longest = 0;
  for (auto _ : state) {
    const double before = secondsWorked();
    move();
    app.rig.step();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}

// From the tap on a tab that was visited before to its drawn page.
void navigate(benchmark::State& state, const Screen& screen) {
  FullSite site;
  App app(site, screen);
  for (const char* const tab : {"Tabs/Games", "Tabs/Home"}) {
    app.rig.advance(3);
    app.tap(tab);
  }
  bool isHome = true;
  measure(state, app, [&] {
    state.PauseTiming();
    app.rig.advance(0.1);
    state.ResumeTiming();
    isHome = !isHome;
    app.tap(isHome ? "Tabs/Home" : "Tabs/Games");
  });
}
BENCHMARK_CAPTURE(navigate, phone, PHONE)->Name("Navigate/375x812x3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(navigate, window, WINDOW)->Name("Navigate/1920x1080")->Unit(benchmark::kMillisecond);

// A game's details slide in over Home, and out again.
void slide(benchmark::State& state, const Screen& screen) {
  constexpr int FRAMES = 20;  // of one way
  FullSite site;
  App app(site, screen, {{"UniAppUseVuxelNavigationDevelopment", "true"}});
  app.rig.advance(3);
  int frame = 0;
  measure(state, app, [&] {
    if (frame % FRAMES == 0) frame % (2 * FRAMES) == 0 ? app.tap("Tile/Icon") : app.rig.back();
    ++frame;
  });
}
BENCHMARK_CAPTURE(slide, phone, PHONE)->Name("Frame/app/375x812x3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(slide, window, WINDOW)->Name("Frame/app/1920x1080")->Unit(benchmark::kMillisecond);

// Up and down.
void fling(benchmark::State& state, const Screen& screen) {
  FullSite site;
  App app(site, screen);
  app.rig.advance(3);
  Object& column = app.rig.find("Loaded/Column");
  double speed = 60;
  measure(state, app, [&] {
    const double place = column.get(CanvasPosition).y;
    column.set(CanvasPosition = Vector2{0, place + speed});
    if (column.get(CanvasPosition).y == place) speed = -speed;
  });
}
BENCHMARK_CAPTURE(fling, phone, PHONE)->Name("Scroll/home/375x812x3")->Unit(benchmark::kMillisecond)->Iterations(600);
BENCHMARK_CAPTURE(fling, window, WINDOW)->Name("Scroll/home/1920x1080")->Unit(benchmark::kMillisecond)->Iterations(600);

// A finger draws the sheet with a game's page from brief to full, and back.
void drawSheet(benchmark::State& state) {
  FullSite site;
  App app(site, PHONE, {{"UniAppPercentRolloutGameDetailsPeekViewV1p5", "100"}});
  app.rig.advance(3);
  app.tap("Tile/Icon");
  app.rig.advance(2);
  constexpr double LOW = 700, HIGH = 420, X = 180;
  double finger = LOW, speed = -10;
  const int contact = app.rig.press({X, finger});
  measure(state, app, [&] {
    finger += speed;
    if (finger <= HIGH || finger >= LOW) speed = -speed;
    app.rig.move(contact, {X, finger});
  });
}
BENCHMARK(drawSheet)->Name("Sheet/375x812x3")->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
