#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/Attributes.h"

class Engine;
namespace engine {
class Motion;
}

enum class Easing : std::uint8_t { Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad };
double ease(Easing easing, double t);

struct TweenOptions {
  double delay = 0;
  int repeat = 0;
  bool replace = true;  // off: refused while another one runs on the same attribute
  std::function<void(bool finished)> done = {};
};

class Tween {  // may be played many times
 public:
  void play() const;
  void finish() const;  // jumps to the end
  void cancel() const;  // stays where it is
  bool isPlaying() const;

 private:
  friend class engine::Motion;
  struct Run;
  std::shared_ptr<Run> _run;
};

Tween prepare(ObjectRef object, Attributes goals, double seconds, Easing easing = Easing::OutQuad, TweenOptions options = {});
// False: refused.
bool tween(ObjectRef object, Attributes goals, double seconds, Easing easing = Easing::OutQuad, TweenOptions options = {});

namespace engine {

// What moves by itself: tweens, and scrolling frames with their inertia and spring-back.
class Motion {
 public:
  explicit Motion(Engine& engine);
  ~Motion();

  void advance(double dt);  // then the completion calls, in the order started
  void objectLeft(Object& object);

  // Scrolling frames.
  void drag(Object& frame, Vector2 delta);  // the finger's way
  void letGo(Object& frame);                // inertia, or back onto the edge
  void wheel(Object& frame, Vector2 notches);
  void stopInertia(Object& frame);
  void scrollToTop(Object& frame);
  Vector2 velocity(const Object& frame) const;
  bool mayMove(const Object& frame, Axis axis) const;
  Vector2 clampCanvas(const Object& frame, Vector2 wanted) const;  // what a write of CanvasPosition becomes

 private:
  friend class ::Tween;
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
