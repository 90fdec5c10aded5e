#pragma once

#include "site/pictures/blocks.h"

namespace site {

struct Pose {  // in radians, from hanging down; outwards
  double leftArm = 0.12, rightArm = 0.12, leftLeg = 0, rightLeg = 0;
  double lean = 0;
};

// Somebody, as the platform's figures look: a few blocks, a face and some hair.
struct Figure {
  Color skin = rgb(217, 207, 196);
  engine::Face face = {};
  bool hasHead = true;
  Cover shirt, pants;
  std::string_view sleeves = "long", legs = "long";
  std::string_view hair;  // its form; "" for none
  Cover hairCover;
  std::string_view hat;  // its shape; "" for none
  Cover hatCover;
  std::string_view build = "square";

  void draw(Brush& brush, Vector2 hips, double height, const Pose& pose = {}) const;
};

}  // namespace site
