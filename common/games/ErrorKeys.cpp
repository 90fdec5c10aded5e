#include "common/games/ErrorKeys.h"

#include <map>

#include "base/Error.h"

std::string_view LaunchErrorLocalizationKeys(std::string_view reason) {
  if (reason.empty()) throw Error("LaunchErrorLocalizationKeys needs a key");
#define LAUNCH_ERROR(status) \
  { #status, "Feature.GamePage.QuickLaunch.LaunchError." #status }
  static const std::map<std::string_view, std::string_view> KEYS = {
      {"Failed", "Feature.GamePage.QuickLaunch.LaunchError.RequestFailed"},
      LAUNCH_ERROR(GuestProhibited),
      LAUNCH_ERROR(GameUnapproved),
      LAUNCH_ERROR(UniverseRootPlaceIsPrivate),
      LAUNCH_ERROR(InsufficientPermissionFriendsOnly),
      LAUNCH_ERROR(InsufficientPermissionGroupOnly),
      LAUNCH_ERROR(DeviceRestricted),
      LAUNCH_ERROR(UnderReview),
      LAUNCH_ERROR(PurchaseRequired),
      LAUNCH_ERROR(AccountRestricted),
      LAUNCH_ERROR(TemporarilyUnavailable),
  };
#undef LAUNCH_ERROR
  const auto found = KEYS.find(reason);
  return found == KEYS.end() ? "Feature.GamePage.QuickLaunch.LaunchError.UnplayableOtherReason" : found->second;
}
