#pragma once

#include <string>
#include <vector>

#include "common/Ids.h"
#include "engine/Values.h"

class Json;

namespace avatar {

struct ScaleRule {
  double min = 0, max = 1, increment = 0.01;

  double limited(double value) const;
  double shareOf(double value) const;  // 0 to 1; also 0 where there is only one value
  double at(double share) const;       // limited, too
  bool operator==(const ScaleRule&) const = default;
};

// What the service allows. Built in until it tells its own.
struct AvatarRules {
  struct PaletteColor {
    int number = 0;  // as BodyColors has it
    Color color = {};
    std::string name = {};
    bool operator==(const PaletteColor&) const = default;
  };

  ScaleRule height = {0.9, 1.05}, width = {0.7, 1}, head = {0.95, 1}, proportion = {0, 1}, bodyType = {0, 1};
  double leastColorDifference = 0;  // legs and torso closer than this look undressed
  // As many of one as of the other, and never none. Those at one place go together.
  std::vector<AssetId> defaultShirts = {"855776103", "855760101", "855766176", "855777286",
                                        "855768342", "855779323", "855773575", "855778084"};
  std::vector<AssetId> defaultPants = {"855783877", "855780360", "855781078", "855782781",
                                       "855781508", "855785499", "855782253", "855784936"};
  std::vector<PaletteColor> palette = {};  // of skin tones, for the redesigned editor
  bool operator==(const AvatarRules&) const = default;

  AvatarRules after(const Json& told) const;  // what the service leaves out, or cannot mean, stays
};

}  // namespace avatar
