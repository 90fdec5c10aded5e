#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/Tasks.h"

// The engine's clock, its delayed calls and whoever waits for a frame.
class Scheduler {
 public:
  double now() const { return static_cast<double>(_now) / 1e9; }  // exactly what 1.2 means, too
  void advance(double dt);
  double wallTime() const { return _wallStart + now(); }
  void setWallTime(double seconds) { _wallStart = seconds - now(); }

  Timer after(double seconds, std::function<void()> work);
  void cancel(const Timer& timer) { _due.erase({timer._due, timer._serial}); }
  bool isPending(const Timer& timer) const { return _due.contains({timer._due, timer._serial}); }
  void runDue();  // only what exists by now
  std::size_t timers() const { return _due.size() + _frames.size(); }
  double untilDue() const {  // in seconds; 0 while somebody waits for a frame
    if (!_frames.empty()) return 0;
    return _due.empty() ? HUGE_VAL : static_cast<double>(std::max(_due.begin()->first.first - _now, 0L)) / 1e9;
  }

  std::uint64_t waitFrame(std::function<void(double)> work);
  void cancelFrame(std::uint64_t serial) { _frames.erase(serial); }
  void beginFrame() { _frameBegin = _serial; }
  void runFrames(double dt);  // whoever has waited since an earlier frame

  std::uint64_t nextSerial() { return ++_serial; }
  std::uint64_t frameBegin() const { return _frameBegin; }  // the last serial of earlier frames
  void seed(std::uint64_t seed) { _random = seed; }
  std::uint64_t random();

 private:
  std::int64_t _now = 0;  // in nanoseconds, so that steps of 0.1 s add up exactly
  double _wallStart = 0;
  std::uint64_t _serial = 0;
  std::uint64_t _frameBegin = 0;
  std::uint64_t _random = 1;
  std::map<std::pair<std::int64_t, std::uint64_t>, std::function<void()>> _due;
  std::map<std::uint64_t, std::function<void(double)>> _frames;
};
