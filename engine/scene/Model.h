#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/Transform.h"

namespace engine {

std::vector<Object*> objectsOf(const Object& model, Kind kind);  // all of a kind below it, parents first
inline std::vector<Object*> solidsOf(const Object& model) { return objectsOf(model, Kind::Solid); }
Object* primaryOf(const Object& model);  // its `Primary`, else its first solid; null without solids

struct Extents {  // a box round all solids, along the axes of the primary one
  Transform middle;
  Vector3 size;
};
Extents extents(const Object& model);

void moveModel(Object& model, const Transform& to);  // as one body: its primary solid then stands there

struct Turn {  // of a solid about its joint, in degrees, after the joint has been shifted
  Vector3 turn = {}, shift = {};
  bool operator==(const Turn&) const = default;
};
using Turns = std::map<std::string, Turn, std::less<>>;  // by the solid's name

// Solids hold together where attachments of one name meet. From the primary solid on each takes its place by the one
// that it hangs on.
void rebuildJoints(Object& model, const Turns& turns = {});

}  // namespace engine
