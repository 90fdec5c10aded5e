#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Look.h"
#include "engine/scene/things/Brush.h"

namespace engine {

const Thing* wornAs(const Things& worn, std::string_view property);  // the newest; may be none

// How a part of the body looks ("Head", "LeftUpperArm", "Torso"): what is worn on it, and the skin, which its tint
// shows.
Shared<SolidLook> lookOfPart(std::string_view part, const Things& worn);

// How much wider and deeper than usual a part is, by the body that is worn.
double girthOf(std::string_view part, const Things& worn);

// One for each key: what is drawn once serves every figure.
Shared<Painting> paintingOf(const std::string& key, const std::function<void(Brush&)>& draw, int pixels = 256);
Shared<Painting> paintingOf(const Cover& cover);
Shared<SolidLook> keptLook(const SolidLook& look);

}  // namespace engine
