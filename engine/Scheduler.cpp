/*
 * Runs delayed calls and frame waiters against a clock of whole nanoseconds. Delayed calls are
 * sorted by due time and then by serial, so equal times keep the order asked for; frame waiters go
 * by serial alone. Both draw from one counter, and comparing with an earlier value of it tells old
 * work from what is added during a run. beginFrame() has to come before runFrames(), which takes
 * only serials up to that mark.
 */
#include "engine/Scheduler.h"

#include <cmath>

#include "engine/Engine.h"

namespace {

std::int64_t nanoseconds(double seconds) {
  constexpr double LONGEST = 1e9;  // three decades: enough for any wait, and far from overflow
  // Negative values and NaN give 0, so the clock cannot run backwards.
  return seconds > 0 ? std::llround(std::min(seconds, LONGEST) * 1e9) : 0;
}

Scheduler& scheduler() { return engine::current().scheduler(); }

}  // namespace

void Scheduler::advance(double dt) { _now += nanoseconds(dt); }

Timer Scheduler::after(double seconds, std::function<void()> work) {
  const Timer timer(_now + nanoseconds(seconds), nextSerial());
  _due.emplace(std::pair(timer._due, timer._serial), std::move(work));
  return timer;
}

void Scheduler::runDue() {
  // Work added during this run has a higher serial and waits for the next one, even if due;
  // otherwise a call that asks for itself again with 0 seconds would never let the loop end.
  const std::uint64_t last = _serial;
  auto next = _due.begin();
  while (next != _due.end() && next->first.first <= _now) {
    if (next->first.second > last) {
      ++next;
      continue;
    }
    const auto key = next->first;
    const auto work = std::move(next->second);
    // Erased before it runs, so within its own work the timer is no longer pending.
    _due.erase(next);
    guarded(work);
    next = _due.upper_bound(key);  // the work may have cancelled or added others
  }
}

std::uint64_t Scheduler::waitFrame(std::function<void(double)> work) {
  const std::uint64_t serial = nextSerial();
  _frames.emplace(serial, std::move(work));
  return serial;
}

void Scheduler::runFrames(double dt) {
  // Looks at the first entry anew each round, since work may cancel other waiters.
  while (!_frames.empty() && _frames.begin()->first <= _frameBegin) {
    const auto work = std::move(_frames.begin()->second);
    _frames.erase(_frames.begin());
    guarded([&] { work(dt); });
  }
}

std::uint64_t Scheduler::random() {  // SplitMix64: small, fast and evenly spread
  std::uint64_t z = (_random += 0x9e3779b97f4a7c15);
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
  z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
  return z ^ (z >> 31);
}

void Timer::cancel() {
  if (_serial != 0 && engine::exists()) scheduler().cancel(*this);
  _serial = 0;
}

bool Timer::isPending() const { return _serial != 0 && engine::exists() && scheduler().isPending(*this); }

void Wait::start(Task& task) {
  _timer = scheduler().after(_seconds, [&task] { task.resume(); });
}

void NextFrame::start(Task& task) {
  _serial = scheduler().waitFrame([this, &task](double dt) {
    // Cleared before resuming, because the task may destroy this object; nothing here touches it
    // afterwards.
    _serial = 0;
    _dt = dt;
    task.resume();
  });
}

NextFrame::~NextFrame() {
  if (_serial != 0 && engine::exists()) scheduler().cancelFrame(_serial);
}

namespace engine {

double now() { return scheduler().now(); }
double wallTime() { return scheduler().wallTime(); }
Timer later(std::function<void()> work) { return scheduler().after(0, std::move(work)); }
Timer after(double seconds, std::function<void()> work) { return scheduler().after(seconds, std::move(work)); }

double random() { return static_cast<double>(scheduler().random() >> 11) * 0x1.0p-53; }

long random(long low, long high) {
  if (high <= low) return low;
  // random(1, 6) with a draw of 0.5 gives 1 + 3 = 4.
  return low + static_cast<long>(random() * (static_cast<double>(high) - static_cast<double>(low) + 1));
}

std::string guid() {
  constexpr std::string_view DIGITS = "0123456789abcdef";
  std::string text = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  for (char& c : text) {
    const auto digit = scheduler().random() >> 60;
    if (c == 'x') c = DIGITS[digit];
    if (c == 'y') c = DIGITS[8 + digit % 4];
  }
  return text;
}

}  // namespace engine

Promise<Done> Busy::idle() const {
  const auto state = _state;  // may outlive this
  while (state->isHeld) co_await state->left;
  // Comes even when nobody held it. Another may enter during this frame, so the caller still has
  // to check enter().
  co_await nextFrame();
  co_return Done{};
}
