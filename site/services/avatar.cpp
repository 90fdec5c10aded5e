#include "site/Site.h"

namespace site {

namespace {

int typeNumber(const std::string& name) {
  static const std::map<std::string, int> NUMBERS = {
      {"TShirt", 2},    {"Hat", 8},       {"Shirt", 11},    {"Pants", 12},         {"Head", 17},
      {"Face", 18},     {"Gear", 19},     {"Torso", 27},    {"RightArm", 28},      {"LeftArm", 29},
      {"LeftLeg", 30},  {"RightLeg", 31}, {"Hair", 41},     {"FaceAccessory", 42}, {"Neck", 43},
      {"Shoulder", 44}, {"Front", 45},    {"Back", 46},     {"Waist", 47},         {"ClimbAnim", 48},
      {"FallAnim", 50}, {"IdleAnim", 51}, {"JumpAnim", 52}, {"RunAnim", 53},       {"SwimAnim", 54},
      {"WalkAnim", 55}, {"Emote", 61}};
  return NUMBERS.at(name);
}

Json assetsOf(const Outfit& outfit, const World& world) {
  Json::List assets;
  for (const std::string& id : outfit.items) {
    const Item& item = world.items.at(id);
    const Json type = Json::record({{"id", typeNumber(item.type)}, {"name", item.type}});
    assets.push_back(Json::record({{"id", asNumber(id)}, {"name", item.name}, {"assetType", type}}));
  }
  return assets;
}

Json colorsOf(const Outfit& outfit) {
  Json colors = Json::record();
  for (const char* part : {"head", "torso", "leftArm", "rightArm", "leftLeg", "rightLeg"}) {
    colors.set(std::string(part) + "ColorId", asNumber(outfit.bodyColor));
  }
  return colors;
}

Json scales() {
  return Json::record(
      {{"height", 1.0}, {"width", 1.0}, {"depth", 1.0}, {"head", 1.0}, {"bodyType", 0.0}, {"proportion", 0.0}});
}

const Service AVATAR = [](Site& site) {
  site.on("GET", "avatar", "v1/avatar", [&world = site.world](const Call&) -> Reply {
    const auto found = world.outfits.find(world.user().outfit);
    if (found == world.outfits.end()) return Reply::notFound();
    return Json::record({{"scales", scales()},
                         {"playerAvatarType", found->second.avatarType},
                         {"bodyColors", colorsOf(found->second)},
                         {"assets", assetsOf(found->second, world)},
                         {"emotes", Json::List()}});
  });

  site.on("GET", "avatar", "v1/outfits/{outfitId}/details", [&world = site.world](const Call& call) -> Reply {
    const auto found = world.outfits.find(call["outfitId"]);
    if (found == world.outfits.end()) return Reply::notFound();
    const Outfit& outfit = found->second;
    return Json::record({{"id", asNumber(outfit.id)},
                         {"name", outfit.name},
                         {"assets", assetsOf(outfit, world)},
                         {"bodyColors", colorsOf(outfit)},
                         {"scale", scales()},
                         {"playerAvatarType", outfit.avatarType},
                         {"isEditable", outfit.isEditable}});
  });
};

}  // namespace

}  // namespace site
