#include "shell/background/FlyThrough.h"

#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Scene.h"
#include "packages/scene/Scenery.h"

namespace shell {

namespace {

constexpr double FIELD_OF_VIEW = 70, BRIGHTNESS = 0.3;
constexpr Color TINT = rgb(20, 43, 60), WHITE = rgb(255, 255, 255);

// A curve that begins and ends at the first and last place, and is drawn towards those between.
Transform placeOn(std::vector<Transform> way, double t) {
  for (std::size_t left = way.size(); left > 1; --left) {
    for (std::size_t i = 0; i + 1 < left; ++i) way[i] = mix(way[i], way[i + 1], t);
  }
  return way.front();
}

void focus(bool isClear, double seconds) {
  tween(engine::current().scene().lighting().ref(), {Contrast = isClear ? 0.5 : -1.0, Blur = isClear ? 10.0 : 50.0},
        seconds, Easing::InOutQuad);
}

void lighten(double brightness) {
  tween(engine::current().scene().lighting().ref(), {Brightness = brightness}, 0.25, Easing::InOutQuad);
}

}  // namespace

FlyThrough::~FlyThrough() {
  for (const auto& zone : _zones) {
    if (zone && zone->model) zone->model->destroy();
  }
}

void FlyThrough::start() { run(fly()); }

void FlyThrough::stop() {
  _flights.drop();
  if (_shown) std::exchange(_shown, {})->setParent(nullptr);
  Object& lighting = engine::current().scene().lighting();
  tween(lighting.ref(), {Contrast = 0.35, Blur = 0.0, Brightness = 0.02}, 0);
  lighting.set(Saturation = 0.175, Tint = WHITE);
}

Zone& FlyThrough::enterNext() {
  constexpr std::array NAMES = {"City", "Space", "Volcano"};
  std::optional<Zone>& zone = _zones[_next];
  if (!zone) zone = makeZone(NAMES[_next]);
  _next = (_next + 1) % _zones.size();
  if (_shown) _shown->setParent(nullptr);
  _shown = zone->model;
  _shown->setParent(&engine::current().scene().world());
  scene::useSky(*_shown->find("Sky"));
  return *zone;
}

// The stick's place, eased, as a small shift and turn.
Transform FlyThrough::glance(double seconds) {
  constexpr double LEFT_AFTER_A_SECOND = 0.125, DEGREES = 180 / std::numbers::pi / 12;
  const engine::InputService& input = engine::current().input();
  Vector2 stick;
  for (const int gamepad : input.gamepads.get()) stick = stick + input.stick(gamepad, 2);
  const double left = std::pow(LEFT_AFTER_A_SECOND, seconds);
  _glance = _glance * left + (followsStick ? stick : Vector2()) * (1 - left);
  const Transform shift{.position = {_glance.x / 8, _glance.y / 8, 0}};
  return shift.of(turned({0, -_glance.x * DEGREES, 0})).of(turned({_glance.y * DEGREES, 0, 0}));
}

Promise<Done> FlyThrough::fly() {
  constexpr double STAY = 60, FADE = 1.7, FIRST_FADE = 4, DARK = -1;
  const auto turn = _flights.begin();
  engine::Scene& scene = engine::current().scene();
  lighten(DARK);
  co_await engine::wait(0.25);
  if (!turn.isCurrent()) co_return Done{};
  focus(false, 0);
  scene.lighting().set(Saturation = -1.0, Tint = TINT);
  scene.camera().set(FieldOfView = FIELD_OF_VIEW);
  lighten(BRIGHTNESS);
  for (double fade = FIRST_FADE;; fade = FADE) {
    Zone& zone = enterNext();
    focus(true, fade);
    bool isLeaving = false;
    for (double seconds = 0, passed = 0; seconds < STAY; seconds += passed = co_await nextFrame()) {
      if (!turn.isCurrent()) co_return Done{};
      if (seconds >= STAY - FADE && !std::exchange(isLeaving, true)) focus(false, FADE);
      zone.moved(seconds);
      scene.camera().set(Pose = placeOn(zone.way, seconds / STAY).of(glance(passed)));
    }
    if (!turn.isCurrent()) co_return Done{};
  }
}

}  // namespace shell
