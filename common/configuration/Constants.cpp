/*
 * Supplies the parts of Constants that need code: the context name for a group of sorts, the
 * thumbnails that lists of users ask for, the description property for an asset type, and the
 * currency's icons. The lists and the map are local statics, built on first use and then kept, so
 * the references handed out stay valid afterwards. The icons alone depend on a flag.
 */
#include "common/configuration/Constants.h"

#include "common/configuration/FlagSettings.h"

namespace {

// With the flag off, the normal, small and colour icons all come out as one and the same image.
std::string_view currencyIcon(std::string_view hexagonal) {
  return FlagSettings::IsTokkaHexIconEnabled() ? hexagonal : "UniApp/icons/ic-TOKKA";
}

}  // namespace

namespace Constants {

std::string_view ApiUsedForSorts(GameSortGroups group) {
  switch (group) {
    case GameSortGroups::ChatGames: return "ChatSorts";
    case GameSortGroups::Games: return "GamesDefaultSorts";
    case GameSortGroups::HomeGames: return "HomeSorts";
    case GameSortGroups::GamesSeeAll: return "GamesAllSorts";
    // Leaves the switch for the return below, which also serves a value outside the enumerators.
    // As there is no default, compilers can warn when a new group is not handled.
    case GameSortGroups::UnifiedHomeSorts: break;
  }
  return "UnifiedHomeSorts";
}

namespace AvatarThumbnailRequests {
const std::vector<ThumbnailRequest>& USER_CAROUSEL() {
  static const std::vector<ThumbnailRequest> REQUESTS = {{AvatarThumbnailTypes::AvatarThumbnail, "Size100x100"}};
  return REQUESTS;
}
const std::vector<ThumbnailRequest>& USER_CAROUSEL_HEAD_SHOT() {
  static const std::vector<ThumbnailRequest> REQUESTS = {{AvatarThumbnailTypes::HeadShot, "Size150x150"}};
  return REQUESTS;
}
// Shares the carousel's list, so a change to that head shot request changes the home header too.
const std::vector<ThumbnailRequest>& HOME_HEADER_USER() { return USER_CAROUSEL_HEAD_SHOT(); }
const std::vector<ThumbnailRequest>& FRIEND_CAROUSEL() {
  static const std::vector<ThumbnailRequest> REQUESTS = {{AvatarThumbnailTypes::HeadShot, "Size48x48"}};
  return REQUESTS;
}
}  // namespace AvatarThumbnailRequests

std::optional<std::string_view> HumanoidDescriptionIdToName(std::string_view assetTypeId) {
  static const std::map<std::string_view, std::string_view> NAMES_BY_ID = {
      {"2", "Shirt"},           {"8", "HatAccessory"},   {"11", "Shirt"},          {"12", "Pants"},
      {"17", "Head"},           {"18", "Face"},          {"19", "Gear"},           {"27", "Torso"},
      {"28", "RightArm"},       {"29", "LeftArm"},       {"30", "LeftLeg"},        {"31", "RightLeg"},
      {"41", "HairAccessory"},  {"42", "FaceAccessory"}, {"43", "NeckAccessory"},  {"44", "ShouldersAccessory"},
      {"45", "FrontAccessory"}, {"46", "BackAccessory"}, {"47", "WaistAccessory"}, {"48", "ClimbAnimation"},
      {"50", "FallAnimation"},  {"51", "IdleAnimation"}, {"52", "JumpAnimation"},  {"53", "RunAnimation"},
      {"54", "SwimAnimation"},  {"55", "WalkAnimation"}};
  // The id is compared as text: "41" finds HairAccessory, while "041" or the unlisted "3" finds
  // nothing.
  const auto found = NAMES_BY_ID.find(assetTypeId);
  return found == NAMES_BY_ID.end() ? std::nullopt : std::optional(found->second);
}

std::string_view TokkaIcon() { return currencyIcon("UniApp/icons/common/tokka"); }
std::string_view SmallTokkaIcon() { return currencyIcon("UniApp/icons/common/tokka_small"); }
std::string_view ColorTokkaIcon() { return currencyIcon("UniApp/icons/common/tokka_color"); }

}  // namespace Constants
