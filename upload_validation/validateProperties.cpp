#include <cmath>

#include "base/Text.h"
#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"
#include "upload_validation/texts.h"

namespace UGCValidation {

namespace {

using engine::PropertyValue;

constexpr double EPSILON = 1e-5;

bool floatEq(double a, double b) { return std::abs(a - b) <= EPSILON; }

bool propEq(const PropertyValue& value, const PropertyValue& expected) {
  if (value.index() != expected.index()) return false;
  if (const auto* number = std::get_if<double>(&expected)) return floatEq(std::get<double>(value), *number);
  if (const auto* wanted = std::get_if<Vector3>(&expected)) {
    const auto& vector = std::get<Vector3>(value);
    return floatEq(vector.x, wanted->x) && floatEq(vector.y, wanted->y) && floatEq(vector.z, wanted->z);
  }
  if (const auto* wanted = std::get_if<Color>(&expected)) {
    const auto& color = std::get<Color>(value);
    return floatEq(color.r, wanted->r) && floatEq(color.g, wanted->g) && floatEq(color.b, wanted->b);
  }
  return value == expected;
}

}  // namespace

Reasons validateProperties(const engine::InspectedObject& instance) {
  auto objects = instance.descendants();
  objects.push_back(&instance);
  for (const engine::InspectedObject* const object : objects) {
    for (const auto& [className, properties] : constants().PROPERTIES) {
      if (!object->isA(className)) continue;
      for (const auto& [name, expected] : properties) {
        const PropertyValue* const value = object->property(name);
        if (!value) return {fill("Property %s does not exist on type %s", {name, object->className})};
        if (!propEq(*value, expected)) {
          return {fill("Expected %s.%s to be %s", {object->path, name, valueToString(expected)})};
        }
      }
    }
  }
  return {};
}

}  // namespace UGCValidation
