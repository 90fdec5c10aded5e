#include "avatar/wardrobe/AvatarRules.h"

#include <cmath>

#include "base/Json.h"
#include "engine/scene/Palette.h"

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

std::vector<AvatarRules::PaletteColor> paletteIn(const Json& list) {
  std::vector<AvatarRules::PaletteColor> palette;
  for (const Json& entry : list.items()) {
    if (const auto number = entry["brickColorId"].integer())
      palette.push_back({static_cast<int>(*number), engine::paletteColor(*number), entry["name"].text().value_or("")});
  }
  return palette;
}

}  // namespace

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
