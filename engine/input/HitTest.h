#pragma once

#include <vector>

#include "engine/Values.h"

class Engine;
class Object;

namespace engine {

// Who gets what happens at a point, from the front: every box under it down to the first that stops it (an `Active` one
// or a scrolling frame), and that one's ancestors.
struct Hit {
  std::vector<Object*> boxes;
  Object* stop = nullptr;
  bool isTaken() const;  // it stopped at an `Active` box
};

// Points count from the top left corner of the layers' area. Scaled boxes are as large as they look; rotation does not
// count.
Hit hitTest(Engine& engine, Vector2 point);
double shownScale(const Object& box);                 // its own times that of the boxes around it
Vector2 pointIn(const Object& box, Vector2 point);    // the same one, from the box's corner and unscaled
Vector2 pointFrom(const Object& box, Vector2 point);  // and back

}  // namespace engine
