#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <random>
#include <thread>

#include "base/Folders.h"
#include "engine/Engine.h"
#include "engine/Painter.h"
#include "engine/Rig.h"
#include "engine/Scheduler.h"
#include "host/Driver.h"
#include "host/Options.h"
#include "host/Programs.h"
#include "host/Window.h"
#include "site/Site.h"

// ./run: a program in a window, or driven by lines of JSON.

namespace {

constexpr double FRAME = 1.0 / 60;

volatile std::sig_atomic_t isInterrupted = 0;

void help() {
  std::puts("./run [PROGRAM] [OPTIONS]\n\nPrograms:");
  for (const host::Program& program : host::programs()) {
    std::printf("  %-18.*s  %.*s\n", static_cast<int>(program.name.size()), program.name.data(),
                static_cast<int>(program.title.size()), program.title.data());
  }
  std::printf("\nOptions:\n%s", host::OPTIONS_HELP);
}

void signIn(Engine& engine, const site::World& world) {
  const site::Person& person = world.people.at(world.userId);
  engine.host().players.local.set(engine::LocalPlayer{person.id, person.name, person.membership, false});
}

// The program's own storage, in the user's state folder.
std::string storageFile() {
  const char* const state = std::getenv("XDG_STATE_HOME");
  const char* const home = std::getenv("HOME");
  const std::filesystem::path folder = state && *state ? state : std::filesystem::path(home ? home : "/tmp") / ".local/state";
  return folder / "client" / "storage.json";
}

int drive(const host::Program& program, const host::Options& options) {
  site::Site site;
  Rig rig({.viewport = host::sizeFor(options),
           .scale = options.scale.value_or(1),
           .site = options.site ? engine::WebResponder() : site.responder(),
           .hasNetwork = options.site.has_value()});
  host::apply(options, rig.engine());
  if (!options.site) signIn(rig.engine(), site.world);
  host::Driver driver(rig);
  if (options.site) {  // real services answer in real time
    driver.advance = [&rig](double seconds) {
      for (const double end = rig.engine().now() + seconds; rig.engine().now() < end;) {
        std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
        rig.step(std::min(FRAME, end - rig.engine().now()));
      }
    };
  }
  const std::shared_ptr<void> running = program.start(rig.engine());
  rig.step(0);
  driver.run(std::cin, std::cout);
  rig.engine().close();
  return 0;
}

// Without a display: some seconds of the program, and a picture of the screen then.
void picture(const host::Program& program, Engine& engine, bool isRealTime) {
  constexpr double SECONDS = 4;
  while (engine.now() < SECONDS) {
    if (isRealTime) std::this_thread::sleep_for(std::chrono::duration<double>(FRAME));
    engine.step(FRAME);
  }
  const std::string file = builtFile(std::string(program.name) + ".png");
  engine::writePng(engine.painter().screen(), file);
  std::printf("A picture of the screen after %.0f seconds: %s\n", SECONDS, file.c_str());
}

void show(host::Window& window, Engine& engine) {
  using Clock = std::chrono::steady_clock;
  constexpr double SHORTEST = FRAME / 4;  // a hidden window does not wait for the display
  bool isLeft = false;
  const Connection command = engine.input().command.connect([&](const std::string& name) { isLeft |= name == "Exit"; });
  Clock::time_point before = Clock::now();
  double storedAt = 0;
  while (window.handleEvents() && !isLeft && !isInterrupted) {
    std::chrono::duration<double> passed = Clock::now() - before;
    if (passed.count() < SHORTEST) {
      std::this_thread::sleep_for(std::chrono::duration<double>(FRAME) - passed);
      passed = Clock::now() - before;
    }
    before += std::chrono::duration_cast<Clock::duration>(passed);
    engine.step(passed.count());
    window.show();
    if (engine.now() - storedAt < 1) continue;
    storedAt = engine.now();
    guarded([&] { engine.host().storage.flush(); });
  }
}

int start(const host::Program& program, const host::Options& options) {
  constexpr double ANSWER_TIME = 0.2;  // so that a person sees what is loading
  Engine engine;
  site::Site site;
  site.delay = ANSWER_TIME;
  host::apply(options, engine);
  engine.scheduler().setWallTime(std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count());
  engine.scheduler().seed(std::random_device()());
  engine.host().zone.name.set(engine::systemZone());
  engine.host().storage.open(storageFile());
  if (!options.site) {
    signIn(engine, site.world);
    engine.web().respond([](const engine::WebRequest&) { return engine::WebAnswer{httpReply(404, "")}; });
    engine.web().respond(site.responder());
  }

  std::unique_ptr<host::Window> window;
  try {
    window = std::make_unique<host::Window>(engine, std::string(program.title), host::sizeFor(options), options.scale);
  } catch (const Failure& noDisplay) {
    std::printf("%s\n", noDisplay.what());
    engine.host().screen.viewport.set(host::sizeFor(options));
    engine.host().screen.scale.set(options.scale.value_or(1));
  }
  const std::shared_ptr<void> running = program.start(engine);
  if (window) {
    show(*window, engine);
  } else {
    picture(program, engine, options.site.has_value());
  }
  engine.close();
  return 0;
}

}  // namespace

int main(int count, char** words) {
  try {
    const host::Options options = host::readOptions({words + 1, words + count});
    if (options.wantsHelp) {
      help();
      return 0;
    }
    const host::Program& program = host::findProgram(options.program);
    if (options.isDriven) return drive(program, options);
    std::signal(SIGINT, [](int) { isInterrupted = 1; });
    std::signal(SIGTERM, [](int) { isInterrupted = 1; });
    return start(program, options);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n./run --help lists the programs and options.\n", error.what());
    return 2;
  }
}
