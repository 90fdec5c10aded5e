#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Shared.h"
#include "engine/Values.h"

class Json;

namespace engine {

Color colorOf(std::string_view hex);  // "#D9CFC4"

// What something is covered with: plain, stripes, hoops, dots, checks, stars, patch, halves, zigzag, fade or scales.
struct Cover {
  Color color, second;
  std::string pattern = "plain";
  bool operator==(const Cover&) const = default;
};

// Something to wear, in the words in which the asset service tells of it: a hat of the shape "lantern", a shirt of
// the cut "long+zip", the face "grin", the movement "WalkAnim" in the style "march".
struct Thing {
  std::string id, kind, shape;
  Cover cover;
  bool operator==(const Thing&) const = default;

  static Thing fromAsset(std::string id, const Json& asset);
};

// By the description's property ("HatAccessory"), the newest first.
using Things = std::map<std::string, std::vector<Shared<Thing>>, std::less<>>;

}  // namespace engine
