/*
 * Answers whether a feature is on for this user, and how a grid of games is laid out, from
 * settings that are looked up by name. Where an A/B test is running, its variation decides;
 * otherwise a plain flag or a roll-out percentage does. Parsed settings and the random draw live
 * in small structs that are filled by their constructors and reached through engine::local.
 * Namespace flags has functions of the same names, so a rule changed here alone makes the two
 * disagree.
 */
#include "common/configuration/Experiments.h"

#include "base/Json.h"
#include "base/Text.h"
#include "common/configuration/FlagSettings.h"
#include "common/configuration/Flags.h"
#include "common/configuration/RollOut.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/loggard/Logging.h"

using settings::flag;

namespace {

constexpr const char* FEATURED_TILE_TEST = "AllUsers.UniApp.FeaturedGameTileInSearch";

std::optional<std::string> variation(const char* test) { return engine::current().host().settings.variation(test); }

// The draw is kept in a type of its own for engine::local to hold; drawing anew at each call would
// let the answer change from one call to the next.
struct CrashReportDraw {
  long draw = engine::random(1, 100);
};

// What an A/B test gives the grids of games; null unless the test was on at the start.
struct GameGridTest {
  Json variations;

  // The variations stay null if either flag is off, the text is empty or it does not parse, and
  // the grid functions then fall back to their plain settings.
  GameGridTest() {
    if (!settings::flagAtStart("UniAppGameSortGridABTestEnabled") || !settings::flagAtStart("NewABTestFramework2"))
      return;
    const std::string text = settings::textAtStart("UniAppGameSortGridABTestJSON");
    if (text.empty()) return;
    try {
      variations = Json::parse(text)["ABTestData"];
    } catch (const JsonError& error) {
      engine::current().warn("Error decoding UniAppGameSortGridABTestJSON: " + std::string(error.what()) +
                             "; input: " + text);
    }
  }
};

// The result is a reference, so the empty answer has to be a static that outlives the call. For a
// variation "B" and the field "GridRows" the value is variations["B"]["GridRows"].
const Json& gameGrid(std::string_view field) {
  static const Json NOTHING;
  const Json& variations = engine::local<GameGridTest>().variations;
  if (variations.isNull()) return NOTHING;
  const auto given = variation("GlobalUsers.GameSorts.GameGrid");
  return given ? variations[*given][field] : NOTHING;
}

struct ChallengeItems {
  std::vector<std::string> ids;

  // Entries without an id are skipped; text that does not parse costs a warning and leaves the
  // list empty.
  ChallengeItems() {
    const std::string text = settings::textAtStart("VxrUniAppChallengeItems");
    try {
      for (const Json& item : Json::parse(text).items()) {
        if (const auto id = item.id()) ids.push_back(*id);
      }
    } catch (const JsonError&) {
      Logging::warn("JSONDecode for string \"" + text + "\" failed!");
    }
  }
};

bool isAdmittedTo(const char* percentage, int shift) {
  return isLocalUserAdmitted(shift, settings::number(percentage));
}

}  // namespace

bool GetFFlagUniAppInitializeABTests() {
  const bool on = flag("UniAppInitializeABTests");
  // The warning changes nothing in the answer: the flag's own value is returned either way.
  if (on && FlagSettings::UniAppStartupEnabled()) {
    engine::current().warn(
        "UniAppInitializeABTests should not need to be enabled after UniAppStartupEnabled is active");
  }
  return on;
}

bool GetFFlagUniAppPolicyMockRefactor() {
  return settings::flagAtStart("UniAppPolicyUseZumo") && flag("UniAppPolicyMockRefactor");
}

bool GetFFlagUniAppLogoutUserOnUnauthorized() {
  return isAdmittedTo("UniAppLogoutUserOnUnauthorizedPercentRollout", 0);
}

bool GetGameDetailMoreAnalytics() {
  return !isLocalUserUnder13() && isAdmittedTo("UniAppPercentRolloutGameDetailMoreAnalytics", 15);
}

bool GetGameDetailMoreShareButton() {
  return !isLocalUserUnder13() && isAdmittedTo("UniAppPercentRolloutGameDetailMoreShareButton", 15);
}

bool GetIsClientEnrolledInBacktraceRollout() {
  const long draw = engine::local<CrashReportDraw>().draw;  // from 1 to 100, so no percentage needs clamping
  // At 25 the draws 1 to 25 are enrolled. Anything below 1 enrols nobody, as 1 is the lowest draw.
  return static_cast<double>(draw) <= settings::number("UniAppBacktraceErrorReportPercentage");
}

bool UseMediumTileInGameSearchPage() {
  if (!flag("UniAppGameGridNewMetrics")) return false;
  // While the test is on, its variation alone decides and a user without one gets false; the flag
  // below counts only when the test is off.
  if (flag("UniAppInitializeABTests") && flag("UniAppABTestFeaturedGameTileInSearch")) {
    return variation(FEATURED_TILE_TEST) == "Variation3";
  }
  return flag("UniAppMediumTileInGameSearchPage");
}

bool UseFeaturedGameTileInSearch() {
  if (!localUserId()) return false;
  if (flag("UniAppInitializeABTests") && flag("UniAppABTestFeaturedGameTileInSearch")) {
    const auto given = variation(FEATURED_TILE_TEST);
    // Variation2 brings the featured tile alone, while Variation3 is also the one that
    // UseMediumTileInGameSearchPage looks for.
    return given == "Variation2" || given == "Variation3";
  }
  return isAdmittedTo("UniAppPercentRolloutFeaturedGameTileInSearch", 55);
}

bool UseGameDetailsPeekView() {
  if (!localUserId() || !settings::flagAtStart("UniAppDeepLinkEventReceiver")) return false;
  if (flag("UniAppInitializeABTests") && settings::flagAtStart("UniAppABTestGameDetailsPeekView")) {
    return variation("AllUsers.UniApp.GameDetailsPeekView") == "Variation2";
  }
  return isAdmittedTo("UniAppPercentRolloutGameDetailsPeekViewV1p5", 33);
}

bool UseNewThumbnailsAPI() {
  // The flag is asked first, so while it is off no percentage admits anybody.
  return settings::flagAtStart("WhitelistThumbnailsAPI") &&
         isLocalUserAdmitted(55, settings::numberAtStart("UniAppPercentRollOutNewThumbnailsApiV3"));
}

bool AvatarEditorNewCatalogEnabled(std::string_view userId) {
  const auto id = toNumber<std::int64_t>(userId);
  // Text that is not a number yields no id and therefore false. The user is the one the caller
  // names, not the local one.
  return id && ThrottleUserId(settings::numberAtStart("AvatarEditorNewCatalogButton2"), *id);
}

bool GetEnableFriendFooterOnHomePage() {
  const auto id = localUserId();
  // Throwing keeps a call that comes too early from being taken for a user whom the roll-out
  // leaves out.
  if (!id) throw Error("The friend footer is decided by the local user, who has not arrived yet");
  return ThrottleUserId(settings::numberAtStart("EnableFriendFooterOnHomePageV369"), *id);
}

bool GetFFlagUseDateTimeType() { return flag("UseDateTimeType") && flag("EnableDateTimeType"); }

namespace UniAppMorePagePremiumIcon {
bool isPremium() { return settings::integer("UniAppMorePagePremiumIcon") == 1; }
bool isAlways() { return settings::integer("UniAppMorePagePremiumIcon") == 2; }
// Any value but 1 and 2, such as 0 or 7, counts as never.
bool isNever() { return !isPremium() && !isAlways(); }
}  // namespace UniAppMorePagePremiumIcon

namespace UniAppGameSortView {
// The test's value wins if it is there as a boolean; otherwise the flag decides.
bool useGameSortGrid() { return gameGrid("UseGrid").boolean().value_or(flag("UniAppGameSortUseGrid")); }
int getInitialNumberOfRows() {
  const auto rows = gameGrid("GridRows").integer();
  // Clamping in 64 bits before the cast keeps a huge number from being cut off wrongly: 5000
  // becomes 1000 and -3 becomes 0.
  return static_cast<int>(
      std::clamp<std::int64_t>(rows.value_or(settings::integer("UniAppGameSortGridRows")), 0, 1000));
}
bool useGridMediumTile() {
  return gameGrid("UseGridMediumTile").boolean().value_or(flag("UniAppGameSortGridUseMediumTile"));
}
}  // namespace UniAppGameSortView

namespace GetVxrSettings {
const std::vector<std::string>& GetChallengeItems() { return engine::local<ChallengeItems>().ids; }
}  // namespace GetVxrSettings
