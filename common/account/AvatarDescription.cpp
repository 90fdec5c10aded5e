#include "common/account/AvatarDescription.h"

#include <map>

std::optional<std::string_view> Constants::HumanoidDescriptionIdToName(std::string_view assetTypeId) {
  static const std::map<std::string_view, std::string_view> NAMES_BY_ID = {
      {"2", "Shirt"},           {"8", "HatAccessory"},   {"11", "Shirt"},          {"12", "Pants"},
      {"17", "Head"},           {"18", "Face"},          {"19", "Gear"},           {"27", "Torso"},
      {"28", "RightArm"},       {"29", "LeftArm"},       {"30", "LeftLeg"},        {"31", "RightLeg"},
      {"41", "HairAccessory"},  {"42", "FaceAccessory"}, {"43", "NeckAccessory"},  {"44", "ShouldersAccessory"},
      {"45", "FrontAccessory"}, {"46", "BackAccessory"}, {"47", "WaistAccessory"}, {"48", "ClimbAnimation"},
      {"50", "FallAnimation"},  {"51", "IdleAnimation"}, {"52", "JumpAnimation"},  {"53", "RunAnimation"},
      {"54", "SwimAnimation"},  {"55", "WalkAnimation"}};
  const auto found = NAMES_BY_ID.find(assetTypeId);
  return found == NAMES_BY_ID.end() ? std::nullopt : std::optional(found->second);
}
