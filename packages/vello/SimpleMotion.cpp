#include "packages/vello/SimpleMotion.h"

#include <cmath>
#include <numbers>

#include "packages/vello/Motion.h"

namespace vello {

Target spring(double target, std::optional<double> stiffness, std::optional<double> damping, double precision) {
  Spring spring;
  if (stiffness) spring.frequency = std::sqrt(*stiffness) / (2 * std::numbers::pi);
  if (damping) spring.dampingRatio = *damping / (4 * std::numbers::pi * spring.frequency);
  return {target, spring, precision};
}

SimpleMotion::~SimpleMotion() = default;

void SimpleMotion::init() {
  Values start = props.defaultStyle;
  for (const auto& [name, target] : props.style) start.emplace(name, target.value);
  _motion = std::make_shared<Motion>(
      start, [this](const Motion& motion) { setState([&](Values& values) { values = motion.values(); }); },
      [this] { props.onRested(); });
  setState([&](Values& values) { values = std::move(start); });
}

void SimpleMotion::didUpdate(const Props& previous, const Values&) {
  if (props.style != previous.style) follow();
}

void SimpleMotion::willUnmount() { _motion->stop(); }

void SimpleMotion::follow() {
  std::erase_if(_motion->bodies, [this](const auto& body) { return !props.style.contains(body.first); });
  for (const auto& [name, target] : props.style) {
    Body& body = _motion->bodies.try_emplace(name, target.value).first->second;
    target.spring ? body.setGoal(target.value, *target.spring, target.precision) : body.jump(target.value);
  }
  _motion->start();
}

}  // namespace vello
