#pragma once

#include <string>

#include "engine/scene/Thing.h"

namespace engine {

struct Brush;

// A face in a head that lies between -0.5 and 0.5: "smile", "grin", "sleepy" ... The cover has the colour of its lines,
// that of its cheeks (unless it is the same), and a pattern for freckles, whiskers or stars in the eyes.
struct Face {
  std::string shape = "smile";
  Cover cover = {rgb(44, 34, 40), rgb(44, 34, 40)};
  Color brows = rgb(44, 34, 40);

  void draw(Brush& brush) const;
};

}  // namespace engine
