#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/Shared.h"
#include "engine/Transform.h"

namespace engine {

// Nothing: the property has no value. Members of enumerations and content references are texts.
using PropertyValue = std::variant<std::monostate, bool, double, std::string, Vector3, Color, Transform>;
using Properties = std::map<std::string, PropertyValue, std::less<>>;

// An object of the 3D tree, with all below it, as it was when the engine read it.
struct InspectedObject {
  std::string className;
  std::string name;
  Properties properties = {};  // those that differ from a new object of its class
  std::vector<std::string> tags = {};
  std::vector<InspectedObject> children = {};
  std::string path = {};  // its ancestors' names and its own, joined with "."; written by `inspected`

  bool isA(std::string_view className) const;                  // or derived from it; everything is an "Object"
  const PropertyValue* property(std::string_view name) const;  // null: its class has none of that name
  template <class T>
  T get(std::string_view name) const {  // T() for what is absent or of another kind
    const PropertyValue* const value = property(name);
    const T* const held = value ? std::get_if<T>(value) : nullptr;
    return held ? *held : T();
  }
  std::vector<const InspectedObject*> descendants() const;  // parents before their children
};

Shared<InspectedObject> inspected(InspectedObject object, const std::string& parentPath = {});

}  // namespace engine
