#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/Figure.h"
#include "engine/scene/Look.h"
#include "engine/scene/Model.h"

namespace engine {

// What a figure is built of, before it becomes objects or a picture. Any thread may make one.
struct FigurePlan {
  struct Solid {
    std::string name;
    Vector3 extent;
    Color tint;
    SolidLook look;
    Transform place = {};  // a thing's: from where it hangs
    double opacity = 1;
  };
  struct Joint {
    std::string name, parent;
    Vector3 onParent;
    std::string child;
    Vector3 onChild;
  };
  struct Hook {  // where things of a property hang
    std::string property, name, solid;
    Vector3 place;
  };
  struct Worn {
    Shared<Thing> thing;
    Hook hook;
    std::vector<Solid> solids;
  };

  std::vector<Solid> solids;  // of the body; the first is the root, which nobody sees
  std::vector<Joint> joints;  // from the root on
  std::vector<Hook> hooks;
  std::vector<Worn> worn;  // what isn't painted on the body

  std::map<std::string, Transform> poses(const Turns& turns) const;  // of the body's solids, round its root
};

FigurePlan planOf(const AvatarDescription& description, RigType rig, const Things& worn);
std::vector<FigurePlan::Solid> solidsOf(const Thing& thing);  // of one by itself

}  // namespace engine
