#include "engine/motion/Scroll.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/layout/Layouter.h"
#include "engine/motion/Tween.h"

namespace engine {

namespace {

constexpr double GLIDE_TIME = 0.3;
constexpr double HALF_LIFE = 0.25;  // of inertia
constexpr double LEAST_VELOCITY = 10;
constexpr double SAMPLED_TIME = 0.1;
constexpr double WHEEL_NOTCH = 60;

constexpr std::array AXES = {std::pair(Axis::X, &Vector2::x), std::pair(Axis::Y, &Vector2::y)};

enum class Motion : std::uint8_t { None, Coasting, Returning, Gliding };

struct ScrollPart : ObjectPart {
  struct AlongAxis {
    Motion motion = Motion::None;
    double start = 0, left = 1;  // of a return or glide: when it began, and the part of its way that is still to come
  };
  struct Sample {
    double time;
    Vector2 way;
  };

  AlongAxis x, y;
  int fingers = 0;
  double heldSince = 0;
  std::vector<Sample> samples;
  Vector2 velocity;
  bool isOwnWrite = false;
  Vector2 written, kept;  // the last own write, and what handlers made of it
  Vector2 pull;           // how far that went past the ends: below 0 at the start

  AlongAxis& along(Axis axis) { return axis == Axis::X ? x : y; }
  bool isMoving() const { return x.motion != Motion::None || y.motion != Motion::None; }
  void stop() {
    x = y = {};
    velocity = {};
  }
  Vector2 sampledVelocity(double now) const {
    const double span = std::min(now - heldSince, SAMPLED_TIME);
    if (span <= 0) return {};
    Vector2 way;
    for (const Sample& sample : samples) {
      if (sample.time > now - SAMPLED_TIME + CLOCK_TICK) way = way + sample.way;
    }
    return way * (1 / span);
  }
};

ScrollPart& partOf(Object& frame) {
  if (!frame.scrollPart) frame.scrollPart = std::make_unique<ScrollPart>();
  return static_cast<ScrollPart&>(*frame.scrollPart);
}

Vector2 endOf(const Object& frame) {  // the largest position
  const Placement& placed = frame.placement;
  return {std::max(placed.canvas.x - placed.window.x, 0.0), std::max(placed.canvas.y - placed.window.y, 0.0)};
}

Vector2 inRange(Vector2 position, Vector2 end) {
  return {std::clamp(position.x, 0.0, end.x), std::clamp(position.y, 0.0, end.y)};
}

void write(Object& frame, Vector2 position) {  // past the ends too
  ScrollPart& part = partOf(frame);
  part.pull = position - inRange(position, endOf(frame));
  part.isOwnWrite = true;
  frame.write(AttributeId::CanvasPosition, position);
  part.written = position;
  part.kept = frame.get(CanvasPosition);
}

// Where slow movements add up although a handler rounds every one of them.
Vector2 exactPosition(Object& frame) {
  const ScrollPart& part = partOf(frame);
  const Vector2 position = frame.get(CanvasPosition);
  const Vector2 rounded = part.written - part.kept;
  const bool isRounded = position == part.kept && std::abs(rounded.x) < 1 && std::abs(rounded.y) < 1;
  return isRounded ? part.written : position;
}

// Where a finger's way takes a position, at half the way wherever it is past an end.
double follow(double position, double way, double end) {
  const double finger = position < 0 ? position * 2 : position > end ? end + (position - end) * 2 : position;
  const double next = finger - way;
  return next < 0 ? next / 2 : next > end ? end + (next - end) / 2 : next;
}

}  // namespace

struct Scrolling::State {
  Engine& engine;
  std::vector<ObjectRef> moving;  // by themselves

  void start(const Object& frame) {
    if (std::find(moving.begin(), moving.end(), frame.ref()) == moving.end()) moving.push_back(frame.ref());
  }

  void advance(Object& frame, double dt) const {
    ScrollPart& part = partOf(frame);
    const Vector2 end = endOf(frame);
    Vector2 position = exactPosition(frame);
    for (const auto& [axis, of] : AXES) {
      ScrollPart::AlongAxis& along = part.along(axis);
      double& velocity = part.velocity.*of;
      if (along.motion == Motion::Coasting) {
        const double left = std::exp2(-dt / HALF_LIFE);
        const double next = position.*of - velocity * (1 - left) * HALF_LIFE / std::numbers::ln2;
        position.*of = std::clamp(next, 0.0, end.*of);
        velocity *= left;
        if (position.*of != next || std::abs(velocity) < LEAST_VELOCITY) along.motion = Motion::None;
      } else if (along.motion != Motion::None) {
        // A part of what is left now, wherever code has moved the content meanwhile.
        const double goal = along.motion == Motion::Returning ? std::clamp(position.*of, 0.0, end.*of) : 0;
        const double t = (engine.now() - along.start) / GLIDE_TIME;
        const double left = t > 1 - CLOCK_TICK ? 0 : 1 - ease(Easing::OutQuad, t);
        position.*of = goal + (position.*of - goal) * left / std::exchange(along.left, left);
        if (left == 0) along.motion = Motion::None;
        velocity = 0;
      }
      if (along.motion == Motion::None) velocity = 0;
    }
    write(frame, position);
  }
};

Scrolling::Scrolling(Engine& engine) : _state(new State{engine, {}}) {}
Scrolling::~Scrolling() = default;

void Scrolling::hold(Object& frame) {
  ScrollPart& part = partOf(frame);
  if (part.fingers++ > 0) return;
  part.stop();
  part.samples.clear();
  part.heldSince = _state->engine.now();
}

void Scrolling::drag(Object& frame, Vector2 way) {
  _state->engine.layouter().update();
  ScrollPart& part = partOf(frame);
  const Vector2 end = endOf(frame);
  const Vector2 before = exactPosition(frame);
  Vector2 position = before;
  for (const auto& [axis, of] : AXES) {
    if (!mayMove(frame, axis)) continue;
    position.*of = follow(before.*of, way.*of, end.*of);
    if (frame.get(Elastic) == Pull::Never) position.*of = std::clamp(position.*of, 0.0, end.*of);
  }
  const double now = _state->engine.now();
  std::erase_if(part.samples, [now](const ScrollPart::Sample& sample) { return sample.time < now - SAMPLED_TIME; });
  part.samples.push_back({now, before - position});
  write(frame, position);
}

void Scrolling::letGo(Object& frame) {
  ScrollPart& part = partOf(frame);
  if (part.fingers == 0 || --part.fingers > 0) return;
  _state->engine.layouter().update();
  const double now = _state->engine.now();
  part.velocity = part.sampledVelocity(now);
  const Vector2 position = frame.get(CanvasPosition);
  const Vector2 inside = inRange(position, endOf(frame));
  for (const auto& [axis, of] : AXES) {
    if (position.*of != inside.*of) {
      part.along(axis) = {Motion::Returning, now};
    } else if (part.velocity.*of != 0) {
      part.along(axis) = {Motion::Coasting};
    }
  }
  if (part.isMoving()) _state->start(frame);
}

bool Scrolling::wheel(Object& frame, Vector2 notches) {
  if (!frame.get(ScrollingEnabled)) return false;
  _state->engine.layouter().update();
  const Vector2 end = endOf(frame);
  Vector2 position = frame.get(CanvasPosition);
  bool mayScroll = false;
  for (const auto& [axis, of] : AXES) {
    if (notches.*of == 0 || end.*of <= 0 || !has(frame.get(ScrollAxis), axis)) continue;
    position.*of -= notches.*of * WHEEL_NOTCH;
    mayScroll = true;
  }
  if (mayScroll) {
    stopInertia(frame);
    frame.set(CanvasPosition = position);
  }
  return mayScroll;
}

void Scrolling::stopInertia(Object& frame) {
  if (!frame.scrollPart) return;
  ScrollPart& part = partOf(frame);
  for (const auto& [axis, of] : AXES) {
    if (part.along(axis).motion != Motion::Returning) part.along(axis) = {};
  }
  part.velocity = {};
}

void Scrolling::scrollToTop(Object& frame) {
  stopInertia(frame);
  ScrollPart& part = partOf(frame);
  if (part.along(Axis::Y).motion == Motion::Returning) return;
  part.along(Axis::Y) = {Motion::Gliding, _state->engine.now()};
  _state->start(frame);
}

bool Scrolling::mayMove(const Object& frame, Axis axis) const {
  if (!frame.get(ScrollingEnabled) || !has(frame.get(ScrollAxis), axis)) return false;
  const Vector2 end = endOf(frame);
  return frame.get(Elastic) == Pull::Always || (axis == Axis::X ? end.x : end.y) > 0;
}

Vector2 Scrolling::velocity(const Object& frame) const {
  if (!frame.scrollPart) return {};
  const auto& part = static_cast<const ScrollPart&>(*frame.scrollPart);
  return part.fingers > 0 ? part.sampledVelocity(_state->engine.now()) : part.velocity;
}

Vector2 Scrolling::cut(Object& frame, Vector2 wanted) {
  if (frame.kind() != Kind::ScrollingFrame || std::exchange(partOf(frame).isOwnWrite, false)) return wanted;
  if (frame.isLive()) _state->engine.layouter().update();

  ScrollPart& part = partOf(frame);
  const Vector2 end = endOf(frame);
  for (const auto& [axis, of] : AXES) {
    if (frame.placement.window.*of <= 0) continue;  // there is no range yet
    // A pull and its way back may leave the range, and stay as far outside when code moves the content or rounds.
    const bool isPulled = part.fingers > 0 || part.along(axis).motion == Motion::Returning;
    const double pull = isPulled ? part.pull.*of : 0;
    wanted.*of =
        std::clamp(wanted.*of, pull < 0 ? std::floor(pull) : 0, pull > 0 ? std::ceil(end.*of + pull) : end.*of);
  }
  return wanted;
}

bool Scrolling::isMoving() const { return !_state->moving.empty(); }

void Scrolling::advance(double dt) {
  if (_state->moving.empty()) return;
  _state->engine.layouter().update();
  for (const ObjectRef& frame : std::vector(_state->moving)) {
    if (frame) _state->advance(*frame, dt);
  }
  std::erase_if(_state->moving, [](const ObjectRef& frame) { return !frame || !partOf(*frame).isMoving(); });
}

}  // namespace engine
