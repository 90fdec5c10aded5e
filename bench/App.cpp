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
  explicit FullSite(std::size_t gamesInSort = GAMES) {
    site::Person& user = world.people.at(world.userId);
    for (std::size_t i = user.friends.size(); i < FRIENDS; ++i) {
      site::Person copy = world.people.at(user.friends[i % 40]);
      copy.id = "9" + std::to_string(1000 + i);
      user.friends.push_back(copy.id);
      world.people.emplace(copy.id, std::move(copy));
    }
    std::vector<UniverseId> games;
    for (const auto& [id, game] : world.games) games.push_back(id);
    for (std::size_t i = 0; games.size() < gamesInSort; ++i) {
      site::Game copy = world.games.at(games[i]);
      copy.id = "8" + std::to_string(10000 + i);
      games.push_back(copy.id);
      world.games.emplace(copy.id, std::move(copy));
    }
    world.sorts.clear();
    for (std::size_t i = 0; i < SORTS; ++i) {
      std::rotate(games.begin(), games.begin() + 7, games.end());
      const std::string name = "Sort " + std::to_string(i);
      world.sorts.push_back({name,
                             name,
                             {"HomeGames", "Games"},
                             {games.begin(), games.begin() + static_cast<std::ptrdiff_t>(gamesInSort)}});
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
void measure(benchmark::State& state, Rig& rig, const std::function<void()>& move) {
  double longest = 0;
  for (auto _ : state) {
    const double before = secondsWorked();
    move();
    rig.step();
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
  measure(state, app.rig, [&] {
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
  measure(state, app.rig, [&] {
    if (frame % FRAMES == 0) frame % (2 * FRAMES) == 0 ? app.tap("Tile/Icon") : app.rig.back();
    ++frame;
  });
}
BENCHMARK_CAPTURE(slide, phone, PHONE)->Name("Frame/app/375x812x3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(slide, window, WINDOW)->Name("Frame/app/1920x1080")->Unit(benchmark::kMillisecond);

// Up and down.
void fling(benchmark::State& state, App& app, Object& column) {
  double speed = 60;
  measure(state, app.rig, [&] {
    const double place = column.get(CanvasPosition).y;
    column.set(CanvasPosition = Vector2{0, place + speed});
    if (column.get(CanvasPosition).y == place) speed = -speed;
  });
}

void flingHome(benchmark::State& state, const Screen& screen) {
  FullSite site;
  App app(site, screen);
  app.rig.advance(3);
  fling(state, app, app.rig.find("Loaded/Column"));
}
BENCHMARK_CAPTURE(flingHome, phone, PHONE)
    ->Name("Scroll/home/375x812x3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(flingHome, window, WINDOW)
    ->Name("Scroll/home/1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

// Goes to the end, page after page, until so many games have come.
void loadAll(App& app, Object& frame, std::size_t games) {
  for (std::size_t loaded = GAMES; loaded < games; loaded += GAMES) {
    frame.set(CanvasPosition = Vector2{1e6, 1e6});
    app.rig.advance(0.2);
  }
  frame.set(CanvasPosition = Vector2{});
}

void flingGames(benchmark::State& state, const Screen& screen) {
  constexpr std::size_t IN_SORT = 200;
  FullSite site(IN_SORT);
  App app(site, screen);
  app.tap("Tabs/Games");
  app.rig.advance(3);
  for (const site::Sort& sort : site.world.sorts) loadAll(app, app.rig.find("Sorts/" + sort.name + "/Row"), IN_SORT);
  fling(state, app, *app.rig.find("Theme/Games").findBelow("Column"));
}
BENCHMARK_CAPTURE(flingGames, phone, PHONE)
    ->Name("Scroll/games/375x812x3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(flingGames, window, WINDOW)
    ->Name("Scroll/games/1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

void flingAllOfASort(benchmark::State& state, const Screen& screen) {
  constexpr std::size_t IN_SORT = 2000;
  FullSite site(IN_SORT);
  App app(site, screen);
  app.tap("Sort 0/Title/SeeAll");
  app.rig.advance(3);
  Object& column = *app.rig.find("GamesList:Sort 0").findBelow("Column");
  loadAll(app, column, IN_SORT);
  fling(state, app, column);
}
BENCHMARK_CAPTURE(flingAllOfASort, phone, PHONE)
    ->Name("Scroll/games/all/375x812x3")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);
BENCHMARK_CAPTURE(flingAllOfASort, window, WINDOW)
    ->Name("Scroll/games/all/1920x1080")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(600);

// Up and down through a category, with the figure breathing above.
void flingCatalog(benchmark::State& state) {
  constexpr std::size_t THINGS = 1000, PAGE = 30;
  FullSite site;
  std::map<std::string, site::Item>& items = site.world.items;
  for (std::size_t i = 0; items.size() < 2 * THINGS; ++i) {
    site::Item copy = items.at(std::to_string(10001 + i % 37));
    copy.id = std::to_string(70001 + i);
    items.emplace(copy.id, std::move(copy));
  }
  App app(site, PHONE);
  for (const char* const link : {"avatar", "catalog"}) {
    app.rig.host().native.event.fire("DeepLink", "", std::string(R"({"url":"kivora://navigation/)") + link + R"("})");
    app.rig.advance(3);
  }
  app.rig.tap(*app.rig.findText("Clothing"));
  app.rig.advance(3);
  Object& column = app.rig.find("4.0/Column");
  for (std::size_t loaded = PAGE; loaded < THINGS; loaded += PAGE) {
    column.set(CanvasPosition = Vector2{0, 1e6});
    app.rig.advance(0.2);
  }
  column.set(CanvasPosition = Vector2{});
  app.rig.advance(1);
  fling(state, app, column);
}
BENCHMARK(flingCatalog)->Name("Scroll/catalog")->Unit(benchmark::kMillisecond)->Iterations(600);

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
  measure(state, app.rig, [&] {
    finger += speed;
    if (finger <= HIGH || finger >= LOW) speed = -speed;
    app.rig.move(contact, {X, finger});
  });
}
BENCHMARK(drawSheet)->Name("Sheet/375x812x3")->Unit(benchmark::kMillisecond)->Iterations(600);

// The sign-up's figures wave: the keeper on the first page, then the avatar that was chosen.
void greet(benchmark::State& state, const Screen& screen, bool isChosen) {
  FullSite site;
  Rig rig({.viewport = screen.size, .scale = screen.scale, .draws = true, .site = site.responder()});
  const auto program = app::start(rig.engine());
  rig.advance(1);
  std::vector<const char*> way = {"SignUp"};
  if (isChosen) way = {"SignUp", "Buttons/Next", "Characters/Loaded/2/Entry"};
  for (const char* const path : way) {
    rig.tap(rig.find(path));
    rig.advance(2);
  }
  measure(state, rig, [] {});
}
BENCHMARK_CAPTURE(greet, keeper_phone, PHONE, false)->Name("Greet/keeper/375x812x3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(greet, keeper_window, WINDOW, false)->Name("Greet/keeper/1920x1080")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(greet, chosen_phone, PHONE, true)->Name("Greet/chosen/375x812x3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(greet, chosen_window, WINDOW, true)->Name("Greet/chosen/1920x1080")->Unit(benchmark::kMillisecond);

}  // namespace
