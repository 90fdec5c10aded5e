/*
 * Decides, in namespace flags, which features this user and device get, by combining plain flags,
 * A/B variations, roll-out percentages and the device's platform. Conditions that rule a feature
 * in or out come first, then a running test, and the percentage last, so the order of checks
 * within a function is part of its meaning. Settings that hold JSON are parsed in the constructors
 * of small structs reached through engine::local, where broken text leads to a warning and not to
 * a failure. Experiments.cpp has functions of the same names outside the namespace, so related
 * rules have to be changed in both.
 */
#include "common/configuration/Features.h"

#include "base/Json.h"
#include "base/Text.h"
#include "common/configuration/RollOut.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/loggard/Logging.h"

namespace flags {

namespace {

// The login method is a plain number; a value other than these two selects neither login by
// itself.
constexpr long LOGIN_IN_APP = 1;
constexpr long LOGIN_TELVI = 2;
constexpr const char* FEATURED_TILE_TEST = "AllUsers.UniApp.FeaturedGameTileInSearch";

engine::Host& host() { return engine::current().host(); }
std::optional<std::string> variation(const char* test) { return host().settings.variation(test); }

// The device's error becomes None here, so comparisons with IOS or Android are simply false
// instead of throwing in the middle of a decision.
engine::Platform platform() {
  try {
    return host().device.platform();
  } catch (const Error&) {  // the device does not say
    return engine::Platform::None;
  }
}

// Holding the number in a struct gives engine::local a distinct type to keep it under, so repeated
// questions compare with the same draw.
struct CrashReportDraw {
  long draw = engine::random(1, 100);
};

// What an A/B test gives the grids of games; null unless the test was on at the start.
struct GameGridTest {
  Json variations;

  GameGridTest() {
    if (!UniAppGameSortGridABTestEnabled() || !NewABTestFramework2()) return;
    const std::string text = UniAppGameSortGridABTestJSON();
    // Empty text is an ordinary case and ends without the warning that unreadable text causes.
    if (text.empty()) return;
    try {
      variations = Json::parse(text)["ABTestData"];
    } catch (const JsonError& error) {
      engine::current().warn("Error decoding UniAppGameSortGridABTestJSON: " + std::string(error.what()) +
                             "; input: " + text);
    }
  }
};

// Callers take a null answer as "not set" and use the plain setting. It covers both missing test
// data and a user who has no variation.
const Json& gameGrid(std::string_view field) {
  static const Json NOTHING;
  const Json& variations = engine::local<GameGridTest>().variations;
  if (variations.isNull()) return NOTHING;
  const auto given = variation("GlobalUsers.GameSorts.GameGrid");
  return given ? variations[*given][field] : NOTHING;
}

struct ChallengeItems {
  std::vector<std::string> ids;

  ChallengeItems() {
    const std::string text = VxrUniAppChallengeItems();
    try {
      // Parsing is finished before the first id is added, so a syntax error leaves the ids empty
      // and not half filled.
      for (const Json& item : Json::parse(text).items()) {
        if (const auto id = item.id()) ids.push_back(*id);
      }
    } catch (const JsonError&) {
      Logging::warn("JSONDecode for string \"" + text + "\" failed!");
    }
  }
};

}  // namespace

bool IsUniGamesPagePreloadingEnabled() { return !UniAppGamesPagePreloadingDisabled(); }

// What forces the page comes first: the roll-out never overrides it.
bool IsUniGameDetailsPageEnabled() {
  if (host().device.inTool() || host().native.gameDetailsInApp) return true;
  if (UseDevelopmentUniGameDetails() || ChinaLicensingApp() || AppBridgeRewrite()) return true;
  // From here on the page is rolled out on Android alone; a device that does not name its platform
  // counts as None and gets false.
  if (platform() != engine::Platform::Android) return false;
  // Phones and tablets have their own percentage and shift, so one share can be raised without
  // touching the other.
  return host().device.isPhone() ? isLocalUserAdmitted(50, PercentUniGameDetailsPageOnAndroidPhone())
                                 : isLocalUserAdmitted(75, PercentUniGameDetailsPageOnAndroidTablet());
}

bool IsUniAppStopWatchReporterEnabled() { return UniAppEnableStopWatchReporter() && !host().device.inTool(); }
// The polish depends on the page: a user whom the page's roll-out leaves out does not get it, even
// with the flag on.
bool IsUniGameDetailsPolish367Enabled() { return IsUniGameDetailsPageEnabled() && UniGameDetailsPolishV367(); }

bool UniAppLoginUIEnabled() {
  const long method = UniAppLoginMethod();
  if (NewABTestFramework2()) {
    // Both tests are asked whatever the platform, and one Variation2 is enough. It turns the login
    // on for any method but 2, so also for 0; without it only method 1 does.
    for (const char* test : {"Android.Authentication.UniLoginAndSignup2", "iOS.Authentication.UniLoginAndSignup2"}) {
      if (host().settings.variation(test) == "Variation2") return method != LOGIN_TELVI;
    }
  }
  return method == LOGIN_IN_APP;
}

// For the same method this is never true together with UniAppLoginUIEnabled, which gives false for
// 2 on both of its paths.
bool TelviLoginEnabled() { return UniAppLoginMethod() == LOGIN_TELVI; }

int GetUniAppRenderTransparentPageMaxCount() {
  // The limits are applied while the value is still a long, so the cast cannot overflow: 0 becomes
  // 1 and 2500 becomes 1000.
  return static_cast<int>(std::clamp(UniAppRenderTransparentPageMaxCount(), 1L, 1000L));
}

std::string GetGamesTabName() {
  // Both results are keys of texts, not words to show. A device that does not name its platform
  // gets the Game key.
  const bool isDiscover = platform() == engine::Platform::IOS && UniAppTabNameGamesToDiscoverOnIOS();
  return isDiscover ? "CommonUI.Features.Label.Discover" : "CommonUI.Features.Label.Game";
}

bool UseHomePageWithAvatarViewportFrame() {
  return FFlagAvatarEditorInitializeModelEarly() && UniAppUseHomePageWithAvatarViewportFrame();
}

bool GetFFlagUniAppInitializeABTests() {
  const bool on = UniAppInitializeABTests();
  // While both flags are on, each call warns again and still answers true.
  if (on && UniAppStartupEnabled()) {
    engine::current().warn(
        "UniAppInitializeABTests should not need to be enabled after UniAppStartupEnabled is active");
  }
  return on;
}

bool GetFFlagUniAppPolicyMockRefactor() { return UniAppPolicyUseZumo() && UniAppPolicyMockRefactor(); }

bool GetFFlagUniAppLogoutUserOnUnauthorized() {
  return isLocalUserAdmitted(0, UniAppLogoutUserOnUnauthorizedPercentRollout());
}

bool GetGameDetailMoreAnalytics() {
  // Age comes before the percentage: under 13 the answer is no, even at 100 percent.
  return !isLocalUserUnder13() && isLocalUserAdmitted(15, UniAppPercentRolloutGameDetailMoreAnalytics());
}

bool GetGameDetailMoreShareButton() {
  return !isLocalUserUnder13() && isLocalUserAdmitted(15, UniAppPercentRolloutGameDetailMoreShareButton());
}

bool GetIsClientEnrolledInBacktraceRollout() {
  const long draw = engine::local<CrashReportDraw>().draw;  // from 1 to 100, so no percentage needs clamping
  // At 10 the draws 1 to 10 pass and 11 does not; 0 lets none pass and 100 lets all pass.
  return draw <= UniAppBacktraceErrorReportPercentage();
}

bool UseMediumTileInGameSearchPage() {
  // Without the new metrics even Variation3 gives no medium tile.
  if (!GetFFlagUniAppGameGridNewMetrics()) return false;
  if (UniAppInitializeABTests() && UniAppABTestFeaturedGameTileInSearch()) {
    return variation(FEATURED_TILE_TEST) == "Variation3";
  }
  return UniAppMediumTileInGameSearchPage();
}

bool UseFeaturedGameTileInSearch() {
  // Without a local user the test is not asked either, so the answer can be false early on and
  // become true once the user has arrived.
  if (!localUserId()) return false;
  if (UniAppInitializeABTests() && UniAppABTestFeaturedGameTileInSearch()) {
    const auto given = variation(FEATURED_TILE_TEST);
    return given == "Variation2" || given == "Variation3";
  }
  return isLocalUserAdmitted(55, UniAppPercentRolloutFeaturedGameTileInSearch());
}

bool UseGameDetailsPeekView() {
  if (!localUserId() || !UniAppDeepLinkEventReceiver()) return false;
  // A running test shuts out the roll-out: a user without a variation gets false even if the
  // percentage would admit them.
  if (UniAppInitializeABTests() && UniAppABTestGameDetailsPeekView()) {
    return variation("AllUsers.UniApp.GameDetailsPeekView") == "Variation2";
  }
  return isLocalUserAdmitted(33, UniAppPercentRolloutGameDetailsPeekViewV1p5());
}

bool UseNewThumbnailsAPI() {
  return WhitelistThumbnailsAPI() && isLocalUserAdmitted(55, UniAppPercentRollOutNewThumbnailsApiV3());
}

bool AvatarEditorNewCatalogEnabled(std::string_view userId) {
  const auto id = toNumber<std::int64_t>(userId);
  // The id is tested before it is dereferenced, so text that is not a number ends in false and
  // never reaches the throttle.
  return id && ThrottleUserId(AvatarEditorNewCatalogButton2(), *id);
}

bool GetEnableFriendFooterOnHomePage() {
  const auto id = localUserId();
  // Unlike in UseFeaturedGameTileInSearch, a missing user is an error here and not a no, so
  // callers have to wait for the user.
  if (!id) throw Error("The friend footer is decided by the local user, who has not arrived yet");
  return ThrottleUserId(EnableFriendFooterOnHomePageV369(), *id);
}

bool isUniChatAliasesEnabled() {
  if (!EnableContactsApiServiceV2()) return false;
  const auto userId = localUserId();
  // The flag opens aliases to everybody, even before a local user is known. The percentage needs a
  // user id, so without one the flag alone decides.
  return UniChatAliasesV5() || (userId && ThrottleUserId(UniChatAliasesRolloutV5(), *userId));
}

bool GetFFlagUseDateTimeType() { return UseDateTimeType() && EnableDateTimeType(); }

namespace UniAppMorePagePremiumIcon {
bool isPremium() { return GetFIntUniAppMorePagePremiumIcon() == 1; }
bool isAlways() { return GetFIntUniAppMorePagePremiumIcon() == 2; }
// Defined by the other two, so 0, 3 and -1 all mean never and no value leaves the icon undecided.
bool isNever() { return !isPremium() && !isAlways(); }
}  // namespace UniAppMorePagePremiumIcon

namespace UniAppGameSortView {
bool useGameSortGrid() { return gameGrid("UseGrid").boolean().value_or(UniAppGameSortUseGrid()); }
int getInitialNumberOfRows() {
  const auto rows = gameGrid("GridRows").integer();
  // A test value of 0 is kept, since value_or replaces only a missing number. The limits hold for
  // the test's value and the plain setting alike.
  return static_cast<int>(std::clamp<std::int64_t>(rows.value_or(UniAppGameSortGridRows()), 0, 1000));
}
// Asks for its own field, so a variation may set this one and leave UseGrid to its flag.
bool useGridMediumTile() { return gameGrid("UseGridMediumTile").boolean().value_or(UniAppGameSortGridUseMediumTile()); }
}  // namespace UniAppGameSortView

namespace GetVxrSettings {
const std::vector<std::string>& GetChallengeItems() { return engine::local<ChallengeItems>().ids; }
}  // namespace GetVxrSettings

}  // namespace flags
