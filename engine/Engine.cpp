/*
 * Drives the services through one frame at a time and owns the state they share on a thread.
 * Events, replies and destroyed objects are queued in Frame rather than dealt with on the spot:
 * arrivals run near the start of step() and burials are carried out near its end, so an object
 * stays in memory through the frame that destroyed it. Layout and update repeat until no part
 * reports a change, up to a limit. Escaped errors come to reportError(), which tells the script
 * listeners or falls back to warn().
 */
#include "engine/Engine.h"

#include <cstdio>
#include <deque>
#include <map>
#include <vector>

#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Object.h"
#include "engine/Scheduler.h"
#include "engine/input/Input.h"
#include "engine/input/Selection.h"
#include "engine/layout/Layouter.h"
#include "engine/motion/Scroll.h"
#include "engine/motion/Tween.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextEngine.h"
#include "engine/web/Web.h"

namespace {

thread_local Engine* currentEngine = nullptr;

constexpr int MAX_ROUNDS = 20;  // of layout, events and update in one frame

}  // namespace

struct Engine::Frame {
  struct Arrival {
    Asked asked;
    std::function<void()> event;
  };
  struct Binding {
    int priority;
    unsigned long order;
    std::function<void(double)> work;
  };

  std::deque<Arrival> arrivals;
  unsigned long announcements = 0;  // ended so far
  bool isAnnouncing = false;
  bool isStepping = false;
  std::map<std::string, Binding> bindings;
  unsigned long bindingOrder = 0;
  std::vector<Object*> objects;
  std::vector<Object*> destroyed;  // freed at the frame's end
  ObjectRef root;
  std::unordered_map<const void*, std::shared_ptr<void>> locals;
  EscapedErrors::Listener previousListener = nullptr;
  bool inScriptError = false;

  void runArrivals() {
    // The count is fixed first, so events queued by these handlers wait for the next frame, and an
    // answer that is put back is looked at once a call.
    for (std::size_t count = arrivals.size(); count > 0 && !arrivals.empty(); --count) {
      Arrival arrival = std::move(arrivals.front());
      arrivals.pop_front();
      if (arrival.asked.announcement > announcements) {
        arrivals.push_back(std::move(arrival));
      } else {
        guarded(arrival.event);
      }
    }
  }

  void runBindings(double dt) {
    // Sorted by priority, then by order of binding: (100, 7) runs before (200, 3). Going through a
    // copy of the names lets a step bind or unbind others meanwhile.
    std::vector<std::pair<std::pair<int, unsigned long>, std::string>> order;
    for (const auto& [name, binding] : bindings) order.push_back({{binding.priority, binding.order}, name});
    std::sort(order.begin(), order.end());
    for (const auto& [place, name] : order) {
      const auto found = bindings.find(name);
      // Skips a step that was unbound or replaced since the sort; a replacement has a new order
      // and first runs in the next frame.
      if (found == bindings.end() || found->second.order != place.second) continue;
      // Copied, since the step may unbind itself and so destroy the function that is running.
      const auto work = found->second.work;
      guarded([&] { work(dt); });
    }
  }

  void freeDestroyed() {
    while (!destroyed.empty()) {
      // The list is taken out first, because a destructor may bury more objects; the outer loop
      // then frees those.
      const auto dead = std::exchange(destroyed, {});
      for (Object* object : dead) {
        // Fills the gap with the last object: of five, removing number 1 moves number 4 into its
        // place and renumbers it 1.
        objects[object->_number] = objects.back();
        objects.back()->_number = object->_number;
        objects.pop_back();
        delete object;
      }
    }
  }
};

namespace engine {

Engine& current() {
  if (!currentEngine) throw Error("There is no engine on this thread");
  return *currentEngine;
}

// The first request for a type makes an empty slot. The reference survives later insertions, as
// the map does not move its elements.
std::shared_ptr<void>& localSlot(const void* type) { return current()._frame->locals[type]; }

bool exists() { return currentEngine != nullptr; }

}  // namespace engine

Engine::Engine() : _frame(std::make_unique<Frame>()), _scheduler(std::make_unique<Scheduler>()) {
  if (currentEngine) throw Error("There is already an engine on this thread");
  currentEngine = this;
  _frame->previousListener = EscapedErrors::listen(
      [](const std::exception_ptr& error, const std::string& whose) { engine::current().reportError(error, whose); });
  _host = std::make_unique<engine::Host>(*this);
  _text = std::make_unique<engine::TextEngine>(*this);
  _layouter = std::make_unique<engine::Layouter>(*this);
  _painter = std::make_unique<engine::Painter>(*this);
  _input = std::make_unique<engine::InputService>(*this);
  _selection = std::make_unique<engine::Selection>(*this);
  _scrolling = std::make_unique<engine::Scrolling>(*this);
  _tweens = std::make_unique<engine::Tweens>(*this);
  _web = std::make_unique<engine::Web>(*this);
  _scene = std::make_unique<engine::Scene>(*this);
  _frame->root = makeRoot("Folder", true);
}

Engine::~Engine() {
  TaskList::unowned().end();
  // Extraction takes the slot out of the map before its value dies, so a destructor may still ask
  // for locals, and those it creates are taken in a later turn.
  while (!_frame->locals.empty()) {  // one may use another while it goes
    const auto slot = _frame->locals.extract(_frame->locals.begin());
  }
  if (_frame->root) _frame->root->destroy();
  while (true) {  // objects without a parent
    _frame->freeDestroyed();
    if (_frame->objects.empty()) break;
    _frame->objects.front()->destroy();
  }
  TaskList::unowned().end();  // what was begun while the others went
  LateEnds::forget();
  // The services go in the reverse of the order in which they were made, while current() still
  // works.
  _scene.reset();
  _web.reset();
  _tweens.reset();
  _scrolling.reset();
  _selection.reset();
  _input.reset();
  _painter.reset();
  _layouter.reset();
  _text.reset();
  _host.reset();
  _frame->arrivals.clear();
  _scheduler.reset();
  EscapedErrors::listen(_frame->previousListener);
  currentEngine = nullptr;
}

void Engine::step(double dt) {
  if (_frame->isStepping) throw Error("A frame cannot run inside another one");
  struct Stepping {
    bool& flag;
    explicit Stepping(bool& on) : flag(on) { flag = true; }
    ~Stepping() { flag = false; }
  } const stepping(_frame->isStepping);

  _scheduler->advance(dt);
  _scheduler->beginFrame();

  _web->poll();
  LateEnds::tell();
  _frame->runArrivals();
  _scheduler->runDue();

  _input->advance();
  _selection->advance(dt);
  _scrolling->advance(dt);
  _tweens->advance();
  _scene->tracks.advance(dt);

  simulationStep.fireGuarded(now(), dt);

  _frame->runBindings(dt);
  renderStep.fireGuarded(dt);
  _scheduler->runFrames(dt);

  _frame->isAnnouncing = true;
  onAnnounce.fireGuarded();
  _frame->isAnnouncing = false;
  ++_frame->announcements;

  if (onUpdate) onUpdate();
  int rounds = 0;
  while (true) {
    _layouter->update();
    // Each result is stored before the test, so one change does not keep the other checks from
    // running in that round.
    const bool reported = _layouter->report();
    const bool deselected = _selection->settle();
    const bool released = _input->settle();
    const bool updated = onUpdate && onUpdate();
    if (!reported && !deselected && !released && !updated) break;
    // The count rises only in rounds that changed something; the twentieth such round warns, and
    // the frame draws what there is.
    if (++rounds == MAX_ROUNDS) {
      warn("Layout did not come to rest within " + std::to_string(MAX_ROUNDS) + " rounds");
      break;
    }
  }

  _painter->draw();
  heartbeat.fireGuarded(dt);
  // Comes after drawing and heartbeat, so pointers to objects destroyed earlier in the frame stay
  // valid up to here; what a listener of `ended` destroys waits for the next frame.
  _frame->freeDestroyed();
  ended.fireGuarded();
}

double Engine::now() const { return _scheduler->now(); }

double Engine::quietTime() const {
  const bool isBusy = hasArrivals() || simulationStep.size() > 0 || renderStep.size() > 0 ||
                      !_frame->bindings.empty() || _scrolling->isMoving() || _tweens->isMoving() ||
                      _scene->tracks.isMoving() || _web->isBusy() || _painter->isDirty();
  return isBusy ? 0 : std::min(_scheduler->untilDue(), _input->quietTime());
}

void Engine::bindStep(std::string name, int priority, std::function<void(double)> work) {
  _frame->bindings[std::move(name)] = {priority, ++_frame->bindingOrder, std::move(work)};
}

void Engine::unbindStep(const std::string& name) { _frame->bindings.erase(name); }

void Engine::close() {
  closing.fireGuarded();
  _web->close();
}

void Engine::arrive(std::function<void()> event) { _frame->arrivals.push_back({{}, std::move(event)}); }

void Engine::arrive(Asked asked, std::function<void()> answer) {
  _frame->arrivals.push_back({asked, std::move(answer)});
}

// With 5 announcements ended, an ask gets 6 and its answer may run once the next has ended. Asked
// during the sixth, it gets 7, as that one may have passed some listeners already.
Asked Engine::ask() const {
  // The announcement that runs now has not passed as a whole.
  return {_frame->announcements + (_frame->isAnnouncing ? 2 : 1)};
}

bool Engine::hasArrivals() const { return !_frame->arrivals.empty() || LateEnds::areDue(); }

void Engine::reportError(const std::exception_ptr& error, const std::string& whose) {
  std::string stack;
  std::string origin;
  try {
    std::rethrow_exception(error);
  } catch (const Error& known) {
    const auto& where = known.where();
    origin = where.file_name();
    stack = origin + ", line " + std::to_string(where.line()) + " - " + where.function_name();
  } catch (...) {
  }
  if (!whose.empty()) stack += (stack.empty() ? "" : "\n") + whose;
  const std::string message = messageOf(error);
  if (_frame->inScriptError || scriptError.size() == 0) {  // an error of a listener goes no further
    warn(message + (whose.empty() ? "" : " (" + whose + ")"));
    return;
  }
  _frame->inScriptError = true;
  scriptError.fireGuarded(message, stack, origin);
  _frame->inScriptError = false;
}

void Engine::print(const std::string& line) {
  if (printed.size() == 0) std::fprintf(stderr, "%s\n", line.c_str());
  printed.fire(line, false);
}

void Engine::warn(const std::string& line) {
  if (printed.size() == 0) std::fprintf(stderr, "warning: %s\n", line.c_str());
  printed.fire(line, true);
}

Object& Engine::root() { return *_frame->root; }

Engine::Living Engine::living() const {
  // Destroyed objects stay in the list until they are freed, so they are taken off here, as are
  // the scene's roots.
  return {_frame->objects.size() - _frame->destroyed.size() - _scene->rootCount(), TaskList::unowned().size(),
          _scheduler->timers(), signal_detail::connections};
}

ObjectRef Engine::makeRoot(const std::string& name, bool isLive) {
  Object* const root = new Object(Kind::Folder, *this);
  root->set(Name = name);
  root->attach(isLive);
  return root->ref();
}

void Engine::add(Object& object) {
  object._number = _frame->objects.size();
  _frame->objects.push_back(&object);
}

// An object may be buried only once: twice in the list, it would be deleted twice.
void Engine::bury(Object& object) { _frame->destroyed.push_back(&object); }
