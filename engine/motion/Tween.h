#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/Attributes.h"

class Engine;
namespace engine {
class Tweens;
constexpr double CLOCK_TICK = 1e-9;  // the clock counts nanoseconds: less than one is no time
}  // namespace engine

enum class Easing : std::uint8_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  OutBack,  // goes a little too far and comes back
  InElastic,
  OutElastic
};
double ease(Easing easing, double t);  // 0 to 1 over 0 to 1

struct TweenOptions {
  double delay = 0;
  int repeat = 0;       // further runs from the first values; below 0: without end
  bool replace = true;  // off: refused while another one moves one of its attributes
  // Once, with the motion of a frame: true at the end, false when replaced, cancelled or destroyed.
  std::function<void(bool finished)> done = {};
};

// Moves attributes of one object from what they are when it starts to their goals. An object outside the live tree
// takes the goals at once.
class Tween {
 public:
  bool play() const;    // as often as you like; false: refused
  void finish() const;  // jumps to the end
  void cancel() const;  // stays where it is
  bool isPlaying() const;

 private:
  friend class engine::Tweens;
  struct Plan;
  friend Tween prepare(ObjectRef, Attributes, double, Easing, TweenOptions);
  std::shared_ptr<Plan> _plan;
};

Tween prepare(ObjectRef object, Attributes goals, double seconds, Easing easing = Easing::OutQuad,
              TweenOptions options = {});
bool tween(ObjectRef object, Attributes goals, double seconds, Easing easing = Easing::OutQuad,
           TweenOptions options = {});

namespace engine {

// The tweens under way: one for each attribute of an object. A newer one takes the attributes that it names; the older
// one goes on with the rest, and counts as replaced when nothing is left to it.
class Tweens {
 public:
  explicit Tweens(Engine& engine);
  ~Tweens();

  void advance();  // all of them to the current time, then the completion calls in the order started
  bool isMoving() const;

 private:
  friend class ::Tween;
  struct Run;
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
