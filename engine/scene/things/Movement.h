#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Model.h"

namespace engine {

// How joints turn over time.
class Movement {
 public:
  struct Key {
    double time = 0;
    Vector3 turn = {};   // in degrees
    Vector3 shift = {};  // of the whole joint, on a figure whose legs are 2 long
  };
  Turns at(double time) const;

  double duration = 1;
  bool isHold = false;                           // its joints belong to it alone, whatever else plays
  std::map<std::string, std::vector<Key>> keys;  // by the solid that turns, in order of time
};

// The client's own movements, for both rigs. `kind` is that of the asset ("WalkAnim", "Emote"), `shape` its style or
// the emote's gesture; an unknown one stands and breathes. "SwimIdleAnim", "LookAroundAnim" and "ToolAnim" are there
// too.
Movement movementOf(std::string_view kind, std::string_view shape);

}  // namespace engine
