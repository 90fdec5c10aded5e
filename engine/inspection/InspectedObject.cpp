/*
 * Keeps snapshots of engine objects and answers what class they are and which values their
 * properties have. A snapshot holds just what differs from a new object, so `isA` and `property`
 * fall back on a static table and walk it from the object's class to its bases. `inspected` is the
 * last step of building a tree: it writes the paths, then hands the tree over as shared.
 */
#include "engine/inspection/InspectedObject.h"

#include <algorithm>

namespace engine {

namespace {

struct Class {
  // Key of the next entry in `classes`; a walk over the bases ends when `find` has no such entry.
  std::string_view base;
  Properties properties = {};  // of a new object, beside those of its base
};

Properties solidProperties() {
  Properties properties = {
      {"Anchored", false},          {"CollisionGroup", 0.0}, {"Elasticity", 0.5},
      {"Extent", Vector3{4, 1, 2}}, {"Friction", 0.3},       {"LocalTransparency", 0.0},
      {"Massless", false},          {"Material", "Plastic"}, {"PhysicalProperties", {}},
      {"Reflectance", 0.0},         {"RootPriority", 0.0},   {"RotationalVelocity", Vector3()},
      {"Tint", rgb(163, 162, 165)}, {"Transparency", 0.0},   {"Velocity", Vector3()},
  };
  // Six faces with four properties each add 24 entries, such as "TopSurfaceA" with -0.5.
  for (const std::string face : {"Back", "Bottom", "Front", "Left", "Right", "Top"}) {
    properties[face + "Surface"] = "Smooth";
    properties[face + "SurfaceInput"] = "NoInput";
    properties[face + "SurfaceA"] = -0.5;
    properties[face + "SurfaceB"] = 0.5;
  }
  return properties;
}

// Built on the first call and not changed afterwards, so the pointers that `find` and `property`
// give into it stay valid.
const std::map<std::string_view, Class>& classes() {
  static const std::map<std::string_view, Class> CLASSES = {
      {"Object", {"", {{"Archivable", true}}}},
      {"Accessory", {"Object"}},
      {"Attachment", {"Object", {{"Transform", Transform()}, {"Visible", false}}}},  // its place is that on its solid
      {"Solid", {"Object", solidProperties()}},
      {"Block", {"Solid", {{"Shape", "Block"}}}},
      {"MeshSolid", {"Solid"}},
      {"Mesh",
       {"Object",
        {{"MeshContent", ""},
         {"MeshKind", "File"},
         {"Offset", Vector3()},
         {"Scale", Vector3{1, 1, 1}},
         {"TextureContent", ""},
         {"VertexTint", Vector3{1, 1, 1}}}}},
      {"TextValue", {"Object", {{"Value", ""}}}},
      {"TouchTransmitter", {"Object"}},
      {"Decal", {"Object"}},
      {"Folder", {"Object"}},
      {"Model", {"Object"}},
      {"Script", {"Object"}},
      {"LocalScript", {"Script"}},
      {"ModuleScript", {"Object"}},
      {"Emitter", {"Object"}},
      {"Fire", {"Object"}},
      {"Smoke", {"Object"}},
      {"Sparkles", {"Object"}},
  };
  return CLASSES;
}

const Class* find(std::string_view className) {
  const auto found = classes().find(className);
  return found == classes().end() ? nullptr : &found->second;
}

// Goes from parent to child, as each path begins with the finished one above it: "Door" in "House"
// under "World" becomes "World.House.Door".
void writePaths(InspectedObject& object, const std::string& parentPath) {
  object.path = parentPath.empty() ? object.name : parentPath + "." + object.name;
  for (InspectedObject& child : object.children) writePaths(child, object.path);
}

}  // namespace

// A class outside the table is itself and an "Object", nothing more. "LocalScript" is a "Script"
// through its base, "ModuleScript" is not.
bool InspectedObject::isA(std::string_view wanted) const {
  if (wanted == className || wanted == "Object") return true;
  for (const Class* known = find(className); known; known = find(known->base)) {
    if (known->base == wanted) return true;
  }
  return false;
}

// An own value hides that of the class, and a class hides its base. A "Block" without its own
// "Friction" finds none under "Block" and then 0.3 under "Solid". A property can exist and hold
// nothing, as "PhysicalProperties" does at first: the result is then not null.
const PropertyValue* InspectedObject::property(std::string_view wanted) const {
  if (const auto own = properties.find(wanted); own != properties.end()) return &own->second;
  for (const Class* known = find(className); known; known = find(known->base)) {
    if (const auto initial = known->properties.find(wanted); initial != known->properties.end())
      return &initial->second;
  }
  return nullptr;
}

// The pointers lead into the `children` vectors, so they last until the tree is changed or
// destroyed.
std::vector<const InspectedObject*> InspectedObject::descendants() const {
  std::vector<const InspectedObject*> found;
  std::vector<const InspectedObject*> open;
  const auto enter = [&open](const InspectedObject& object) {
    // Backwards, so that the first child lies on top of the stack: A with a child a, followed by
    // B, comes out as A, a, B.
    for (auto child = object.children.rbegin(); child != object.children.rend(); ++child) open.push_back(&*child);
  };
  enter(*this);
  while (!open.empty()) {
    found.push_back(open.back());
    open.pop_back();
    enter(*found.back());
  }
  return found;
}

Shared<InspectedObject> inspected(InspectedObject object, const std::string& parentPath) {
  writePaths(object, parentPath);
  return share(std::move(object));
}

}  // namespace engine
