#pragma once

#include <string_view>

#include "engine/scene/Look.h"
#include "engine/scene/Thing.h"

namespace engine {

const Thing* wornAs(const Things& worn, std::string_view property);  // the newest; may be none

// The property of the body part that a solid belongs to: "LeftArm" for "LeftHand" and "Left Arm".
std::string_view bodyPartOf(std::string_view solid);

// How a solid of the body looks ("Head", "LeftUpperArm", "Torso"): what is worn on it, and the skin, which its tint
// shows.
SolidLook lookOfPart(std::string_view part, const Things& worn);
SolidLook lookOfCover(const Cover& cover);  // of a thing's solid

bool hasLeggings(const Thing& pants);  // a skirt in halves: they are in its second colour

// How much wider and deeper than usual a part is, by the body that is worn.
double girthOf(std::string_view part, const Things& worn);

}  // namespace engine
