#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "base/Signal.h"
#include "packages/vello/Motor.h"

namespace vello {

// One value on its way to its goal, by the exact solution of the damped spring.
class Body {
 public:
  explicit Body(double start = 0) : _goal(start) {}
  double value() const { return _goal + _offset; }

  void setGoal(double goal, const Spring& spring, double precision = 0.01);
  void jump(double target) { *this = Body(target); }
  void advance(double dt);
  bool isAtRest(double dt) const;  // as good as there, and about to stay
  void arrive() { jump(_goal); }

 private:
  double _goal;
  double _offset = 0;  // from the goal: so that it can come down to nothing, however large the goal
  double _velocity = 0;
  Spring _spring;
  double _precision = 0;
  double _farthest = 0;  // since the goal was set
};

// The bodies of one motor. They step in the render step until all have arrived, which is told once.
class Motion : public std::enable_shared_from_this<Motion> {
 public:
  Motion(const Values& start, std::function<void(const Motion&)> onStep, std::function<void()> onComplete);

  std::map<std::string, Body> bodies;
  Values values() const;

  void start();  // after new goals
  void stop();   // calls nobody any more until it is started
  void step() const { _onStep(*this); }

 private:
  void tick(double dt);

  const std::function<void(const Motion&)> _onStep;
  const std::function<void()> _onComplete;
  Connection _ticking;
  std::uint64_t _started = 0;  // 0: at rest
};

}  // namespace vello
