#pragma once

#include <memory>

#include "engine/Values.h"

class Engine;
class Object;

namespace engine {

// Moves the canvases of scrolling frames: under a finger, by themselves after it, by wheel.
class Scrolling {
 public:
  explicit Scrolling(Engine& engine);
  ~Scrolling();

  // A finger on the frame, or on something in it. Its ways add up with what code writes meanwhile. Past an end the
  // content follows at half the way and is back on the edge 0.3 s after the finger has left.
  void hold(Object& frame);  // stops what moves by itself
  void drag(Object& frame, Vector2 way);
  void letGo(Object& frame);

  bool wheel(Object& frame, Vector2 notches);  // false: there is nothing to scroll that way
  void stopInertia(Object& frame);
  void scrollToTop(Object& frame);

  bool mayMove(const Object& frame, Axis axis) const;  // under a finger
  Vector2 velocity(const Object& frame) const;         // of the content, px/s: negative while it moves up or left

  Vector2 cut(Object& frame, Vector2 wanted);  // what a write of CanvasPosition becomes
  void advance(double dt);
  bool isMoving() const;  // a frame, by itself

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
