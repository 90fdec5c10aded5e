/*
 * Combines named settings with the device, the host and the local user into answers about the app.
 * Nothing is stored here: a call reads its settings again, so an answer can change during a run,
 * except for what comes through flagAtStart. A name must be declared with the kind that is asked
 * for, or the call throws. The game details page is decided in steps, and its polish switch builds
 * on that answer.
 */
#include "common/configuration/FlagSettings.h"

#include "common/configuration/Flags.h"
#include "common/configuration/RollOut.h"
#include "engine/Engine.h"
#include "engine/Host.h"

using settings::flag;

namespace {

constexpr long LOGIN_IN_APP = 1;
constexpr long LOGIN_TELVI = 2;

engine::Host& host() { return engine::current().host(); }

// None matches neither Android nor iOS below, so a device that can't tell its platform gets no
// roll-out and no renamed tab.
engine::Platform platform() {
  try {
    return host().device.platform();
  } catch (const Error&) {  // the device does not say
    return engine::Platform::None;
  }
}

}  // namespace

namespace FlagSettings {

bool IsUniGamesPagePreloadingEnabled() { return !flag("UniAppGamesPagePreloadingDisabled"); }

// What forces the page comes first: the roll-out never overrides it.
bool IsUniGameDetailsPageEnabled() {
  if (host().device.inTool() || host().native.gameDetailsInApp) return true;
  if (flag("UseDevelopmentUniGameDetails") || flag("ChinaLicensingApp") || flag("AppBridgeRewrite")) return true;
  if (platform() != engine::Platform::Android) return false;
  // The shifts let phones and tablets start with different users. At 10 percent, user 157 is in on
  // a phone, as (57 + 100 + 50) % 100 = 7, but not on a tablet, where 75 gives 32.
  return host().device.isPhone()
             ? isLocalUserAdmitted(50, settings::number("PercentUniGameDetailsPageOnAndroidPhone"))
             : isLocalUserAdmitted(75, settings::number("PercentUniGameDetailsPageOnAndroidTablet"));
}

bool IsUniCatalogPageEnabled() { return flag("UniAppEnableUniCatalogPage3"); }
bool IsUniAppStopWatchReporterEnabled() { return flag("UniAppEnableStopWatchReporter") && !host().device.inTool(); }
bool IsUniGameDetailsPolish367Enabled() { return IsUniGameDetailsPageEnabled() && flag("UniGameDetailsPolishV367"); }
bool UniAppStartupEnabled() { return flag("AppBridgeStartupController"); }

// Variation2 in either test opens the app's own pages for any method but LOGIN_TELVI, so method 0
// gives true; otherwise only LOGIN_IN_APP does. The switch for the tests is frozen at its first
// read, while method and variation are read each time.
bool UniAppLoginUIEnabled() {
  const long method = settings::integer("UniAppLoginMethod");
  if (settings::flagAtStart("NewABTestFramework2")) {
    for (const char* test : {"Android.Authentication.UniLoginAndSignup2", "iOS.Authentication.UniLoginAndSignup2"}) {
      if (host().settings.variation(test) == "Variation2") return method != LOGIN_TELVI;
    }
  }
  return method == LOGIN_IN_APP;
}

bool TelviLoginEnabled() { return settings::integer("UniAppLoginMethod") == LOGIN_TELVI; }
bool MoveMyFeedToMore() { return flag("UniHomeMoveMyFeedToMore"); }

double UniAppPresencePollingIntervalInSeconds() {
  return settings::number("UniAppPresencePollingIntervalInSecondsV377");
}

int GetUniAppRenderTransparentPageMaxCount() {
  // A value that is no number reads as 0 and becomes 1; 5000 becomes 1000.
  return static_cast<int>(std::clamp(settings::integer("UniAppRenderTransparentPageMaxCount"), 1L, 1000L));
}

std::string GetGamesTabName() {
  const bool isDiscover = platform() == engine::Platform::IOS && flag("UniAppTabNameGamesToDiscoverOnIOS");
  return isDiscover ? "CommonUI.Features.Label.Discover" : "CommonUI.Features.Label.Game";
}

bool UseNewNavBar() { return flag("UniAppUseNewNavBar"); }
bool UseNewRefreshScrollingFrame() { return flag("UniAppRefreshScrollingFrameRefactor3"); }
bool UseHomePageWithAvatarViewportFrame() {
  return flags::FFlagAvatarEditorInitializeModelEarly() && flag("UniAppUseHomePageWithAvatarViewportFrame");
}
bool IsTokkaHexIconEnabled() { return settings::flagAtStart("EnableTokkaHexIconV2"); }
bool IsUniCatalogRedirectOwnedBundleToCorrectCategoryEnabled() {
  return flag("UniCatalogRedirectOwnedBundleToCorrectCategory2");
}
bool IsUniCatalogPremiumUpsellModalEnabled() { return flag("UniCatalogPremiumUpsellModal"); }
bool IsCatalogResellerUseNewGridViewEnabled() { return flag("CatalogResellerUseNewGridView"); }
bool IsFFlagUniCatalogInfoRowEclispeEnabled() { return flag("UniCatalogInfoRowEclispe"); }
bool IsFFlagUniAppFixToastNotchOverlapEnabled() { return flag("UniAppFixToastNotchOverlap"); }
bool IsUniCatalogFixLongPriceTextEnabled() { return flag("UniCatalogFixLongPriceText"); }

}  // namespace FlagSettings
