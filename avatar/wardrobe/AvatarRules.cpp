#include "avatar/wardrobe/AvatarRules.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "base/Json.h"

namespace avatar {

namespace {

// One that a slider could not follow is left out.
void take(ScaleRule& rule, const Json& json) {
  const auto min = json["min"].number(), max = json["max"].number(), increment = json["increment"].number();
  if (min && max && increment && std::isfinite(*max - *min) && *min <= *max && *increment > 0)
    rule = {*min, *max, *increment};
}

std::vector<AssetId> idsIn(const Json& list) {
  std::vector<AssetId> ids;
  for (const Json& entry : list.items()) {
    if (const auto id = entry.id()) ids.emplace_back(*id);
  }
  return ids;
}

Color colorIn(const std::string& hex) {  // "#5A4C42"; grey for one that cannot be read
  unsigned value = 0;
  const char* const end = hex.data() + hex.size();
  const bool isColor = hex.size() == 7 && hex[0] == '#' && std::from_chars(hex.data() + 1, end, value, 16).ptr == end;
  return isColor ? rgb(value >> 16, value >> 8 & 0xFF, value & 0xFF) : rgb(128, 128, 128);
}

std::vector<AvatarRules::PaletteColor> paletteIn(const Json& list) {
  std::vector<AvatarRules::PaletteColor> palette;
  for (const Json& entry : list.items()) {
    if (const auto number = entry["brickColorId"].integer())
      palette.push_back({static_cast<int>(*number), colorIn(entry["hexColor"].text().value_or("")),
                         entry["name"].text().value_or("")});
  }
  return palette;
}

}  // namespace

double ScaleRule::limited(double value) const { return std::clamp(value, min, max); }
double ScaleRule::shareOf(double value) const { return max > min ? (limited(value) - min) / (max - min) : 0; }
double ScaleRule::at(double share) const { return limited(min + share * (max - min)); }

AvatarRules AvatarRules::after(const Json& told) const {
  AvatarRules rules = *this;
  const Json& scales = told["scales"];
  take(rules.height, scales["height"]);
  take(rules.width, scales["width"]);
  take(rules.head, scales["head"]);
  take(rules.proportion, scales["proportion"]);
  take(rules.bodyType, scales["bodyType"]);
  if (const auto least = told["minimumDeltaEBodyColorDifference"].number()) rules.leastColorDifference = *least;
  const Json& clothes = told["defaultClothingAssetLists"];
  std::vector<AssetId> shirts = idsIn(clothes["defaultShirtAssetIds"]), pants = idsIn(clothes["defaultPantAssetIds"]);
  if (!shirts.empty() && shirts.size() == pants.size()) {
    rules.defaultShirts = std::move(shirts);
    rules.defaultPants = std::move(pants);
  }
  if (told["basicBodyColorsPalette"].isList()) rules.palette = paletteIn(told["basicBodyColorsPalette"]);
  return rules;
}

}  // namespace avatar
