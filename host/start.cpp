#include "host/start.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <random>
#include <thread>

#include "base/Folders.h"
#include "engine/Background.h"
#include "engine/Engine.h"
#include "engine/Rig.h"
#include "engine/Scheduler.h"
#include "engine/painting/Painter.h"
#include "engine/web/Web.h"
#include "host/Driver.h"
#include "host/MobileApp.h"
#include "host/Options.h"
#include "host/Programs.h"
#include "host/Window.h"
#include "host/console/ConsoleWindows.h"
#include "host/sounds/Speaker.h"
#include "host/text_input/TextInputLayer.h"
#include "host/watchSession.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace host {

namespace {

// Unlike a steady_clock, it goes on while the computer sleeps: what is kept for some minutes has grown old then.
struct Clock {
  using duration = std::chrono::nanoseconds;
  using time_point = std::chrono::time_point<Clock, duration>;
  static time_point now() {
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time_point(std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec));
  }
};

constexpr double FRAME = 1.0 / 60;
volatile std::sig_atomic_t isInterrupted = 0;

void signIn(Engine& engine, site::World& world, const Options& options) {
  if (options.isSignedOut) return world.userId.clear();
  const site::Person& person = world.people.at(world.userId);
  engine.host().players.local.set(engine::LocalPlayer{person.id, person.name, person.membership, false});
}

constexpr Vector2 TELEVISION{1920, 1080};

Options forProgram(const Program& program, Options options) {
  if (program.isForConsole && !options.platform) options.platform = engine::Platform::XboxOne;
  return options;
}

Vector2 screenFor(const Program& program, const Options& options) {
  return program.isForConsole ? TELEVISION : sizeFor(options);
}

// The console around a program, which signs its user in by itself.
struct Console {
  Console(Engine& engine, site::Site& site) : standIn(site, engine.host().console), windows(engine, standIn) {
    constexpr int SESSION_ENDED = 2;
    session = watchSession(engine, [this] { standIn.fire("signedOut", {SESSION_ENDED}); });
  }
  site::StandInConsole standIn;
  ConsoleWindows windows;
  std::shared_ptr<void> session;
};
std::unique_ptr<Console> consoleFor(const Program& program, const Options& options, Engine& engine, site::Site& site) {
  const bool isThere = program.isForConsole && options.platform == engine::Platform::XboxOne && !options.site;
  return isThere ? std::make_unique<Console>(engine, site) : nullptr;
}

// Whom the host names has signed in with the stand-in site, too, which knows their age and membership.
Connection followPlayers(Engine& engine, site::World& world) {
  engine::Players& players = engine.host().players;
  return players.local.changed.connect([&players, &world] {
    const auto person = players.local.get() ? world.people.find(players.local.get()->id) : world.people.end();
    if (person == world.people.end()) return;
    world.userId = person->first;
    engine::LocalPlayer player = *players.local.get();
    player.under13 = player.under13 || person->second.ageGroup == "under 13";
    players.local.set(player);
    players.setMembership(person->second.membership);
  });
}

// The engine's wall clock goes on by itself, but not when somebody sets the computer's.
void followClock(Engine& engine) {
  const double now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
  if (std::abs(engine.scheduler().wallTime() - now) > 1) engine.scheduler().setWallTime(now);
}

Promise<Done> followZone(Engine& engine) {  // of whoever travels
  for (;; co_await engine::wait(60)) engine.host().zone.name.set(engine::systemZone());
}

// Nobody there, or somebody who can't prove it: the terminal tells, whatever the program shows.
Promise<Done> tryConnection(Engine& engine) {
  const std::string& site = engine.web().siteAddress();
  try {
    co_await engine.web().reply({.Url = site});
  } catch (const Failure& failure) {
    std::fprintf(stderr, "No connection to %s: %s\n", site.c_str(), failure.what());
  }
  co_return Done{};
}

// The program's own storage, in the user's state folder.
std::string storageFile() {
  const char* const state = std::getenv("XDG_STATE_HOME");
  const char* const home = std::getenv("HOME");
  const std::filesystem::path folder =
      state && *state ? state : std::filesystem::path(home ? home : "/tmp") / ".local/state";
  return folder / "client" / "storage.json";
}

// Without a display: some seconds of the program, and a picture of the screen then.
void picture(const Program& program, Engine& engine, bool isRealTime) {
  constexpr double SECONDS = 4;
  engine::local<engine::BackgroundOptions>().isAwaited = true;  // they pass faster than pictures are drawn
  while (engine.now() < SECONDS) {
    if (isRealTime) std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
    engine.step(FRAME);
  }
  const std::string file = builtFile(std::string(program.name) + ".png");
  engine::writePng(engine.painter().screen(), file);
  std::printf("A picture of the screen after %.0f seconds: %s\n", SECONDS, file.c_str());
}

// While nothing moves, the time passes in one frame: what starts after it starts then.
void rest(Window& window, Engine& engine, Clock::time_point& before) {
  constexpr double LONGEST = 1;  // whoever reads the clock reads it so often
  const auto passed = [&before] { return std::chrono::duration<double>(Clock::now() - before).count(); };
  window.rest(std::min(engine.quietTime(), LONGEST) - passed());
  const double quiet = passed() - FRAME;
  if (quiet <= 0) return;
  engine.step(quiet);
  before = Clock::now() - std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(FRAME));
}

void show(Window& window, Engine& engine) {
  bool isLeft = false;
  const Connection command = engine.input().command.connect([&](const std::string& name) { isLeft |= name == "Exit"; });
  engine.step(0);  // the first frame makes all that it shows: its time is not the program's
  engine.painter().screen();
  Clock::time_point before = Clock::now();
  double storesAt = 1;
  int quietFrames = 0;
  while (window.handleEvents() && !isLeft && !isInterrupted) {
    const Clock::time_point now = Clock::now();
    engine.step(std::chrono::duration<double>(now - before).count());
    before = now;
    followClock(engine);
    window.show();
    if (engine.now() >= storesAt) {
      storesAt = engine.now() + 60;  // after a failure
      guarded([&] {
        engine.host().storage.flush();
        storesAt = engine.now() + 1;
      });
    }
    quietFrames = engine.quietTime() > FRAME ? quietFrames + 1 : 0;
    if (quietFrames > 1) rest(window, engine, before);  // the first may have left something to the next
  }
}

}  // namespace

void start(const Program& program, const Options& asked) {
  const Options options = forProgram(program, asked);
  std::signal(SIGINT, [](int) { isInterrupted = 1; });
  std::signal(SIGTERM, [](int) { isInterrupted = 1; });
  constexpr double ANSWER_TIME = 0.2;  // so that a person sees what is loading
  site::Site site;
  site.delay = ANSWER_TIME;
  Engine engine;
  apply(options, engine);
  followClock(engine);
  engine.scheduler().seed(std::random_device()());
  (void)followZone(engine);
  guarded([&] { engine.host().storage.open(storageFile()); });
  const std::unique_ptr<Console> console = consoleFor(program, options, engine, site);
  if (console) console->standIn.delay = ANSWER_TIME;
  if (!options.site) {
    if (!console) signIn(engine, site.world, options);
    engine.web().respond([](const engine::WebRequest&) { return engine::WebAnswer{httpReply(404, "")}; });
    engine.web().respond(site.responder());
  }

  const Connection people = followPlayers(engine, site.world), games = followGames(engine, site.world);

  std::unique_ptr<Window> window;
  try {
    const Vector2 size = sizeFor(options);
    const Vector2 smallest = {std::min(size.x, program.smallest.x), std::min(size.y, program.smallest.y)};
    Window::Look look{std::string(program.title), size, smallest, options.scale};
    if (program.isForConsole) look.television = TELEVISION;
    window = std::make_unique<Window>(engine, look);
  } catch (const Failure& noDisplay) {
    std::printf("%s\n", noDisplay.what());
    engine.host().screen.viewport.set(screenFor(program, options));
    engine.host().screen.scale.set(options.scale.value_or(1));
  }
  const Speaker speaker(engine, window != nullptr);
  const TextInputLayer textInput(engine);
  if (options.site) (void)tryConnection(engine);
  const std::shared_ptr<void> running = program.start(engine);
  if (window) {
    show(*window, engine);
  } else {
    picture(program, engine, options.site.has_value());
  }
  engine.close();
}

void drive(const Program& program, const Options& asked) {
  const Options options = forProgram(program, asked);
  site::Site site;
  Rig rig({.viewport = screenFor(program, options),
           .scale = options.scale.value_or(1),
           .site = options.site ? engine::WebResponder() : site.responder(),
           .hasNetwork = options.site.has_value()});
  apply(options, rig.engine());
  rig.setWallTime(1'798'048'800);  // an evening in December 2026, of which the site's tables tell
  if (options.site) followClock(rig.engine());
  const std::unique_ptr<Console> console = consoleFor(program, options, rig.engine(), site);
  if (!options.site && !console) signIn(rig.engine(), site.world, options);
  const Connection people = followPlayers(rig.engine(), site.world);
  const Connection games = followGames(rig.engine(), site.world);
  Driver driver(rig);
  if (options.site) {  // real services answer in real time
    driver.advance = [&rig](double seconds) {
      for (double left = seconds; left > 0; left -= FRAME) {
        std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
        rig.step(std::min(FRAME, left));
      }
    };
  } else {
    driver.site = &site;
  }
  if (console) driver.console = &console->standIn;
  const Speaker speaker(rig.engine(), false);
  const TextInputLayer textInput(rig.engine());
  std::shared_ptr<void> running;
  driver.start = [&] {
    if (options.site) (void)tryConnection(rig.engine());
    running = program.start(rig.engine());
  };
  driver.run(std::cin, std::cout);
  rig.engine().close();
}

}  // namespace host
