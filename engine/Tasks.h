#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "base/Promise.h"

// A delayed call. Letting the handle go changes nothing.
class Timer {
 public:
  Timer() = default;
  void cancel();
  bool isPending() const;

 private:
  friend class Scheduler;
  friend class Wait;
  Timer(std::int64_t due, std::uint64_t serial) : _due(due), _serial(serial) {}
  std::int64_t _due = 0;
  std::uint64_t _serial = 0;
};

// `co_await wait(0.3)`: goes on at its time or later, never earlier.
class Wait {
 public:
  explicit Wait(double seconds) : _seconds(seconds) {}
  Wait(Wait&&) = default;
  ~Wait() { _timer.cancel(); }
  bool isReady() const { return false; }
  void start(Task& task);
  void result() const {}

 private:
  double _seconds;
  Timer _timer;
};

// `double dt = co_await nextFrame()`: goes on in the render step of the next frame.
class NextFrame {
 public:
  NextFrame() = default;
  NextFrame(NextFrame&& other) noexcept : _serial(other._serial) {}
  ~NextFrame();
  bool isReady() const { return false; }
  void start(Task& task);
  double result() const { return _dt; }

 private:
  std::uint64_t _serial = 0;
  double _dt = 0;
};

namespace engine {

double now();                             // the game clock: seconds since start, never back
double wallTime();                        // seconds since 1970, with fraction
Timer later(std::function<void()> work);  // in the next frame's due work, in order asked for, never inline
Timer after(double seconds, std::function<void()> work);  // the first due work at which the clock has reached that time
inline Wait wait(double seconds) { return Wait(seconds); }
inline NextFrame nextFrame() { return NextFrame(); }

double random();                   // in [0, 1)
long random(long low, long high);  // whole, both ends included
std::string guid();                // 36 characters, lower case

}  // namespace engine

using engine::nextFrame;
using engine::wait;

// "One at a time": enter() gives nothing while another guard lives.
class Busy {
  struct State {
    bool isHeld = false;
    Signal<> left;
  };

 public:
  class Guard {
   public:
    explicit Guard(std::shared_ptr<State> state) : _state(std::move(state)) { _state->isHeld = true; }
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;
    ~Guard() {
      _state->isHeld = false;
      _state->left.fireGuarded();
    }

   private:
    std::shared_ptr<State> _state;
  };
  std::unique_ptr<Guard> enter() { return _state->isHeld ? nullptr : std::make_unique<Guard>(_state); }
  Promise<Done> idle() const;  // waiters go on in a frame after it was left, in the order they came

 private:
  std::shared_ptr<State> _state = std::make_shared<State>();
};
