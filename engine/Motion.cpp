#include "engine/Motion.h"

#include "engine/Object.h"

double ease(Easing, double t) { return t; }
struct Tween::Run {};
void Tween::play() const {}
void Tween::finish() const {}
void Tween::cancel() const {}
bool Tween::isPlaying() const { return false; }
Tween prepare(ObjectRef, Attributes, double, Easing, TweenOptions) { return {}; }
bool tween(ObjectRef, Attributes, double, Easing, TweenOptions) { return false; }

namespace engine {
struct Motion::State {};
Motion::Motion(Engine&) {}
Motion::~Motion() = default;
void Motion::advance(double) {}
void Motion::objectLeft(Object&) {}
void Motion::drag(Object&, Vector2) {}
void Motion::letGo(Object&) {}
void Motion::wheel(Object&, Vector2) {}
void Motion::stopInertia(Object&) {}
void Motion::scrollToTop(Object&) {}
Vector2 Motion::velocity(const Object&) const { return {}; }
bool Motion::mayMove(const Object&, Axis) const { return false; }
Vector2 Motion::clampCanvas(const Object&, Vector2 wanted) const { return wanted; }
}  // namespace engine
