#include "packages/vello/Motor.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/Scheduler.h"
#include "packages/vello/Motion.h"

namespace vello {

void Body::setGoal(double goal, const Spring& spring, double precision) {
  if (!(spring.frequency > 0)) return jump(goal);
  _offset = value() - goal;
  _goal = goal;
  _spring = spring;
  _precision = precision;
  _farthest = std::abs(_offset);
}

void Body::advance(double dt) {
  if (_offset == 0 && _velocity == 0) return;
  const double omega = 2 * std::numbers::pi * _spring.frequency;
  const double ratio = std::max(_spring.dampingRatio, 0.0);
  const double x = _offset;
  const double v = _velocity;
  constexpr double AS_GOOD_AS_CRITICAL = 1e-8;
  if (std::abs(ratio - 1) < AS_GOOD_AS_CRITICAL) {
    const double decay = std::exp(-omega * dt);
    const double pull = v + omega * x;
    _offset = decay * (x + pull * dt);
    _velocity = decay * (v - omega * pull * dt);
  } else if (ratio < 1) {
    const double decay = std::exp(-ratio * omega * dt);
    const double turn = omega * std::sqrt(1 - ratio * ratio);
    const double cosine = std::cos(turn * dt);
    const double sine = std::sin(turn * dt) / turn;
    _offset = decay * (x * cosine + (v + ratio * omega * x) * sine);
    _velocity = decay * (v * cosine - omega * (omega * x + ratio * v) * sine);
  } else {
    const double root = omega * std::sqrt(ratio * ratio - 1);
    const double slow = root - ratio * omega;
    const double fast = -root - ratio * omega;
    const double slowPart = (v - fast * x) / (slow - fast) * std::exp(slow * dt);
    const double fastPart = (slow * x - v) / (slow - fast) * std::exp(fast * dt);
    _offset = slowPart + fastPart;
    _velocity = slow * slowPart + fast * fastPart;
  }
  _farthest = std::max(_farthest, std::abs(_offset));
}

bool Body::isAtRest(double dt) const {
  constexpr double SHARE = 0.002;
  constexpr double USUAL_FRAME = 1.0 / 60;
  const double near = std::min(_precision, SHARE * _farthest);
  const double nextWay = std::abs(_velocity) * (dt > 0 ? dt : USUAL_FRAME);
  return std::abs(_offset) <= near && nextWay <= near;
}

Motion::Motion(const Values& start, std::function<void(const Motion&)> onStep, std::function<void()> onComplete)
    : _onStep(std::move(onStep)), _onComplete(std::move(onComplete)) {
  for (const auto& [name, value] : start) bodies.emplace(name, Body(value));
}

Values Motion::values() const {
  Values values;
  for (const auto& [name, body] : bodies) values.emplace(name, body.value());
  return values;
}

void Motion::start() {
  Engine& engine = engine::current();
  if (_started == 0) _ticking = engine.renderStep.connect([this](double dt) { tick(dt); });
  _started = engine.scheduler().nextSerial();
}

void Motion::stop() {
  _started = 0;
  _ticking.disconnect();
}

void Motion::tick(double dt) {
  const auto self = shared_from_this();  // a call may end the motor
  dt = std::max(dt, 0.0);
  bool isAtRest = _started <= engine::current().scheduler().frameBegin();
  for (auto& [name, body] : bodies) {
    body.advance(dt);
    isAtRest = isAtRest && body.isAtRest(dt);
  }
  if (isAtRest) {
    for (auto& [name, body] : bodies) body.arrive();
  }
  const auto started = _started;
  _onStep(*this);
  if (!isAtRest || _started != started) return;  // on its way, stopped, or off to another goal
  stop();
  if (_onComplete) _onComplete();
}

Motor::Motor(double start, std::function<void(double)> onStep, std::function<void()> onComplete)
    : _motion(std::make_shared<Motion>(
          Values{{"", start}},
          [onStep = std::move(onStep)](const Motion& motion) { onStep(motion.bodies.at("").value()); },
          std::move(onComplete))) {}

Motor::~Motor() { _motion->stop(); }

void Motor::setGoal(double target, Spring spring) {
  _motion->bodies.at("").setGoal(target, spring);
  _motion->start();
}

void Motor::jump(double target) {
  _motion->bodies.at("").jump(target);
  _motion->start();
  _motion->step();
}

void Motor::reset(double value) {
  _motion->stop();
  _motion->bodies.at("").jump(value);
}

void Motor::stop() { reset(value()); }

double Motor::value() const { return _motion->bodies.at("").value(); }

GroupMotor::GroupMotor(Values start, std::function<void(const Values&)> onStep, std::function<void()> onComplete)
    : _motion(std::make_shared<Motion>(
          start, [onStep = std::move(onStep)](const Motion& motion) { onStep(motion.values()); },
          std::move(onComplete))) {}

GroupMotor::~GroupMotor() { _motion->stop(); }

void GroupMotor::setGoals(const Values& targets, Spring spring) {
  for (const auto& [name, target] : targets) _motion->bodies[name].setGoal(target, spring);
  _motion->start();
}

void GroupMotor::jump(const Values& targets) {
  for (const auto& [name, target] : targets) _motion->bodies[name].jump(target);
  _motion->start();
  _motion->step();
}

}  // namespace vello
