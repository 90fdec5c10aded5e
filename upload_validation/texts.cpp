#include "upload_validation/texts.h"

#include <cmath>

#include "base/Text.h"

namespace UGCValidation {

namespace {

struct ToText {
  std::string operator()(std::monostate) const { return "not defined"; }
  std::string operator()(bool value) const { return value ? "true" : "false"; }
  std::string operator()(double value) const { return numberText(value); }
  std::string operator()(const std::string& value) const { return value; }
  std::string operator()(Vector3 value) const {
    const auto rounded = [](double component) { return numberText(std::floor(component * 100 + 0.5) / 100); };
    return rounded(value.x) + ", " + rounded(value.y) + ", " + rounded(value.z);
  }
  std::string operator()(Color value) const {
    const auto channel = [](double part) { return numberText(std::floor(part * 255)); };
    return channel(value.r) + ", " + channel(value.g) + ", " + channel(value.b);
  }
  std::string operator()(const Transform& value) const { return (*this)(value.position); }
};

}  // namespace

std::string valueToString(const engine::PropertyValue& propValue) { return std::visit(ToText(), propValue); }

}  // namespace UGCValidation
