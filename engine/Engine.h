#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/Signal.h"
#include "engine/Values.h"

class Object;
class ObjectRef;
class Scheduler;

namespace engine {
class Layouter;
class TextEngine;
class Painter;
class InputService;
class Selection;
class Scrolling;
class Tweens;
class Scene;
class Web;
struct Host;
std::shared_ptr<void>& localSlot(const void* type);
}  // namespace engine

// Where an answer stands that has been asked for: it arrives only after a whole announcement has passed since.
struct Asked {
  unsigned long announcement = 0;
};

// The client engine: one thread, one clock, one object tree and every service. One a thread; nothing outlives it.
class Engine {
 public:
  Engine();
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;

  // One frame: clock, arrivals, due work, motion, simulation, render step, announcement, update, layout, drawing,
  // heartbeat, end.
  void step(double dt);
  double now() const;
  // How long nothing moves by itself, in seconds: so long a window may rest, and give the time to one frame. Whoever
  // listens to `heartbeat` only reads the clock.
  double quietTime() const;

  Signal<double, double> simulationStep;  // game time, dt
  Signal<double> renderStep, heartbeat;
  Signal<> ended;  // the frame's last word: what was removed in it has been freed
  void bindStep(std::string name, int priority, std::function<void(double)> work);  // the same name replaces
  void unbindStep(const std::string& name);
  Signal<> onAnnounce;             // the stores
  std::function<bool()> onUpdate;  // taken by the components; says whether it did anything
  Signal<> closing;                // the program ends: requests that are started now still get out
  void close();

  // Arrivals: input, host events, replies, finished loads, handled one after another at the start of a frame.
  void arrive(std::function<void()> event);
  void arrive(Asked asked, std::function<void()> answer);
  Asked ask() const;
  bool hasArrivals() const;

  // A script error: message, stack text, origin (empty: unknown). The stack ends with whose handler or task it was.
  Signal<const std::string&, const std::string&, const std::string&> scriptError;
  void reportError(const std::exception_ptr& error, const std::string& whose = {});

  // Lines printed and warnings, word for word.
  Signal<const std::string&, bool> printed;  // the line, whether it is a warning
  void print(const std::string& line);
  void warn(const std::string& line);

  Object& root();  // layers stand below it
  Scheduler& scheduler() { return *_scheduler; }
  engine::Layouter& layouter() { return *_layouter; }
  engine::TextEngine& text() { return *_text; }
  engine::Painter& painter() { return *_painter; }
  engine::InputService& input() { return *_input; }
  engine::Selection& selection() { return *_selection; }
  engine::Scrolling& scrolling() { return *_scrolling; }
  engine::Tweens& tweens() { return *_tweens; }
  engine::Scene& scene() { return *_scene; }
  engine::Web& web() { return *_web; }
  engine::Host& host() { return *_host; }

  // Everything that shows a leak.
  struct Living {
    std::size_t objects = 0, tasks = 0, timers = 0, connections = 0;
    bool operator==(const Living&) const = default;
  };
  Living living() const;

 private:
  friend class Object;
  friend class engine::Scene;
  friend std::shared_ptr<void>& engine::localSlot(const void* type);
  void add(Object& object);
  void bury(Object& object);  // freed when the frame ends
  ObjectRef makeRoot(const std::string& name, bool isLive);

  struct Frame;
  std::unique_ptr<Frame> _frame;
  std::unique_ptr<Scheduler> _scheduler;
  std::unique_ptr<engine::Layouter> _layouter;
  std::unique_ptr<engine::TextEngine> _text;
  std::unique_ptr<engine::Painter> _painter;
  std::unique_ptr<engine::InputService> _input;
  std::unique_ptr<engine::Selection> _selection;
  std::unique_ptr<engine::Scrolling> _scrolling;
  std::unique_ptr<engine::Tweens> _tweens;
  std::unique_ptr<engine::Web> _web;
  std::unique_ptr<engine::Host> _host;
  std::unique_ptr<engine::Scene> _scene;
};

namespace engine {
Engine& current();  // of this thread; throws without one
bool exists();
}  // namespace engine
