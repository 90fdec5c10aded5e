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

std::string_view PurchaseErrorLocalizationKeys(PurchaseErrors error) {
  switch (error) {
    case PurchaseErrors::NotEnoughTokka: return "CoreScripts.PurchasePrompt.PurchaseFailed.NotEnoughTokka";
    case PurchaseErrors::PurchaseDisabled: return "CoreScripts.PurchasePrompt.PurchaseFailed.PurchaseDisabled";
    case PurchaseErrors::NotForSale: return "CoreScripts.PurchasePrompt.PurchaseFailed.NotForSale";
    case PurchaseErrors::Under13: return "CoreScripts.PurchasePrompt.PurchaseFailed.Under13";
    case PurchaseErrors::AlreadyOwn: return "CoreScripts.PurchasePrompt.PurchaseFailed.AlreadyOwn";
    case PurchaseErrors::TooManyPurchases: return "Feature.Toast.NetworkingError.TooManyRequests";
    case PurchaseErrors::Unauthorized: return "Feature.Toast.NetworkingError.Unauthorized";
    case PurchaseErrors::UnknownFailure:
    case PurchaseErrors::InvalidRequest: break;
  }
  return "CoreScripts.PurchasePrompt.PurchaseFailed.UnknownFailureNoItemName";
}
