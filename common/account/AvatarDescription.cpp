#include "common/account/AvatarDescription.h"

#include <map>

#include "base/Json.h"
#include "common/errors/mutedError.h"
#include "engine/scene/Palette.h"

namespace {

// The avatar service's names for them.
const std::map<std::string_view, Color AvatarDescription::*> BODY_COLORS = {
    {"headColorId", &AvatarDescription::headColor},       {"torsoColorId", &AvatarDescription::torsoColor},
    {"leftArmColorId", &AvatarDescription::leftArmColor}, {"rightArmColorId", &AvatarDescription::rightArmColor},
    {"leftLegColorId", &AvatarDescription::leftLegColor}, {"rightLegColorId", &AvatarDescription::rightLegColor}};
const std::map<std::string_view, double AvatarDescription::*> SCALES = {
    {"height", &AvatarDescription::height},     {"width", &AvatarDescription::width},
    {"depth", &AvatarDescription::depth},       {"head", &AvatarDescription::head},
    {"bodyType", &AvatarDescription::bodyType}, {"proportion", &AvatarDescription::proportion}};

}  // namespace

std::optional<std::string_view> Constants::HumanoidDescriptionIdToName(std::string_view assetTypeId) {
  static const std::map<std::string_view, std::string_view> NAMES_BY_ID = {
      {"2", "TShirt"},          {"8", "HatAccessory"},   {"11", "Shirt"},          {"12", "Pants"},
      {"17", "Head"},           {"18", "Face"},          {"19", "Gear"},           {"27", "Torso"},
      {"28", "RightArm"},       {"29", "LeftArm"},       {"30", "LeftLeg"},        {"31", "RightLeg"},
      {"41", "HairAccessory"},  {"42", "FaceAccessory"}, {"43", "NeckAccessory"},  {"44", "ShouldersAccessory"},
      {"45", "FrontAccessory"}, {"46", "BackAccessory"}, {"47", "WaistAccessory"}, {"48", "ClimbAnimation"},
      {"50", "FallAnimation"},  {"51", "IdleAnimation"}, {"52", "JumpAnimation"},  {"53", "RunAnimation"},
      {"54", "SwimAnimation"},  {"55", "WalkAnimation"}};
  const auto found = NAMES_BY_ID.find(assetTypeId);
  return found == NAMES_BY_ID.end() ? std::nullopt : std::optional(found->second);
}

AvatarDescription fromOutfitDetailsWebApi(const Json& outfitDetails) {
  const auto isWhole = outfitDetails["id"].id() && outfitDetails["assets"].isList() &&
                       outfitDetails["bodyColors"].isRecord() && outfitDetails["scale"].isRecord();
  if (!isWhole)
    mutedError(
        "the responseBody of Avatar endpoint, /v1/outfits/{outfitId}/details, did not have expected sets of "
        "data: " +
        outfitDetails.dump());
  const auto reportUnknown = [&](const std::string& what) {
    mutedError("Avatar's /v1/outfits/" + outfitDetails["id"].id().value_or("") + "/details returned " + what);
  };

  AvatarDescription description;
  for (const Json& asset : outfitDetails["assets"].items()) {
    const auto property = Constants::HumanoidDescriptionIdToName(asset["assetType"]["id"].id().value_or(""));
    const auto id = asset["id"].id();
    if (property && id) {
      std::string& ids = description.assets[std::string(*property)];
      ids += (ids.empty() ? "" : ",") + *id;
    } else {
      reportUnknown("an assetTypeId that was not recognized: " + asset.dump());
    }
  }
  for (const auto& [name, number] : outfitDetails["bodyColors"].members()) {
    const auto color = BODY_COLORS.find(name);
    if (color != BODY_COLORS.end() && number.integer()) {
      description.*color->second = engine::paletteColor(*number.integer());
    } else {
      reportUnknown("a bodyColorId that was not recognized: bodyColorId: " + name + ", bodyColor: " + number.dump());
    }
  }
  for (const auto& [name, value] : outfitDetails["scale"].members()) {
    const auto scale = SCALES.find(name);
    if (scale != SCALES.end() && value.number()) {
      description.*scale->second = *value.number();
    } else {
      reportUnknown("a scaleType that was not recognized: scaleType: " + name + ", scale: " + value.dump());
    }
  }
  return description;
}
