#include "engine/scene/Thing.h"

#include <charconv>

#include "base/Json.h"

namespace engine {

Color colorOf(std::string_view hex) {
  unsigned value = 0;
  if (hex.starts_with('#')) std::from_chars(hex.data() + 1, hex.data() + hex.size(), value, 16);
  return rgb(value >> 16 & 255, value >> 8 & 255, value & 255);
}

Thing Thing::fromAsset(std::string id, const Json& asset) {
  const auto text = [&](std::string_view name) { return asset[name].text().value_or(""); };
  return {
      std::move(id), text("kind"), text("shape"), {colorOf(text("color")), colorOf(text("color2")), text("pattern")}};
}

}  // namespace engine
