#pragma once

#include <functional>
#include <string_view>

#include "drawing/Bitmap.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"

namespace engine {

// Somebody, or a part of them, with what is worn there.
struct Portrait {
  AvatarDescription description = {};
  RigType rig = RigType::R15;
  Things worn = {};
  Turns pose = {};
  std::function<bool(std::string_view solid)> shows = {};  // none: the whole body
  bool isHeadShot = false;                                 // the rest may lie outside the picture
  double turn = 20, tilt = 7;                              // from where they are seen: from their left, from above
};

// Both on nothing, as large as fits, and drawn on the thread that asks alone.
drawing::Bitmap pictureOf(const Portrait& portrait, int width, int height);
drawing::Bitmap pictureOf(const Thing& thing, int width, int height);  // without pixels for what is painted on a body

}  // namespace engine
