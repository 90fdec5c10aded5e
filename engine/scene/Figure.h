#pragma once

#include <map>
#include <string>

#include "base/Enumeration.h"
#include "engine/Object.h"
#include "engine/scene/Thing.h"

ENUMERATION(RigType, R6, R15);

struct AvatarDescription {
  std::map<std::string, std::string> assets = {};  // by property ("Shirt"): ids, with commas between them
  double height = 1, width = 1, depth = 1, head = 1;
  double proportion = 0, bodyType = 0;  // 0 to 1: slimmer, taller
  Color headColor = rgb(240, 196, 160), torsoColor = rgb(70, 140, 200);
  Color leftArmColor = rgb(240, 196, 160), rightArmColor = rgb(240, 196, 160);
  Color leftLegColor = rgb(74, 84, 112), rightLegColor = rgb(74, 84, 112);
  bool operator==(const AvatarDescription&) const = default;
};

namespace engine {

// Makes the model's figure what the description says, on the spot: solids, joints, hip height, and what is worn of it.
// What is missing in it, is made. Scales shape only "R15".
void shapeFigure(Object& model, const AvatarDescription& description, RigType rig, const Things& worn = {});
RigType rigOf(const Object& model);

}  // namespace engine
