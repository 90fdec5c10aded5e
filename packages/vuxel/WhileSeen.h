#pragma once

#include <functional>

#include "engine/Attributes.h"

namespace vuxel {

// Moves a box in each frame while it can be seen: what a covered page holds moves for nobody, and the window may rest.
// As a member, with the seconds since the last frame:
//
//   WhileSeen _frames{[this](double seconds) { turn(seconds); }};
//   ... Frame({_frames.follow(), Rotation = _angle})
class WhileSeen {
 public:
  explicit WhileSeen(std::function<void(double seconds)> move);
  Attributes follow() const { return {Ref = _box}; }

 private:
  void look();

  const std::function<void(double)> _move;
  const ObjectRef _box = ObjectRef::slot();
  Connection _looking, _moving;
  bool _isMoving = false;
};

}  // namespace vuxel
