#include <gtest/gtest.h>

#include "common/configuration/Features.h"
#include "common/configuration/Policies.h"
#include "common/configuration/RollOut.h"
#include "common/configuration/Settings.h"
#include "engine/Rig.h"
#include "packages/loggard/Logging.h"

namespace {

class Configuration : public testing::Test {
 protected:
  void set(const std::string& name, const std::string& value) { rig.host().settings.set(name, value); }
  void arrive(const std::string& id, bool under13 = false) {
    rig.host().players.local.set(engine::LocalPlayer{.id = id, .name = "Robin", .under13 = under13});
  }
  Rig rig;
};

TEST_F(Configuration, SettingsAreDeclaredOnceWithTheirKind) {
  EXPECT_FALSE(flags::GetFFlagUniAppTradesEnabled());
  EXPECT_EQ(flags::GetFIntAvatarEditorParticleEmitterRateOverride(), 0);
  set("UniAppTradesEnabled", "true");
  EXPECT_TRUE(flags::GetFFlagUniAppTradesEnabled());
  EXPECT_THROW(settings::flag("UniAppTradesEnable"), Error);
  EXPECT_THROW(settings::flag("AvatarEditorParticleEmitterRateOverride"), Error);
  set("AvatarEditorParticleEmitterRateOverride", "many");
  EXPECT_EQ(flags::GetFIntAvatarEditorParticleEmitterRateOverride(), 0);
  EXPECT_EQ(flags::GetFIntAvatarEditorParticleEmitterRateOverride(), 0);
  EXPECT_EQ(rig.warnings().size(), 1u);
}

TEST_F(Configuration, ValueModulesKeepWhatTheyReadFirst) {
  EXPECT_FALSE(flags::FFlagPeekViewSinkInputTo3dView());
  set("PeekViewSinkInputTo3dView", "true");
  EXPECT_FALSE(flags::FFlagPeekViewSinkInputTo3dView());
}

TEST_F(Configuration, BucketsLieBetween0And99) {
  EXPECT_EQ(bucketOf(1234, 50), 84);
  EXPECT_EQ(bucketOf(-10), 90);
  for (const int id : {10000, 10001, 10025, 10075, 10099, 10100}) {
    EXPECT_FALSE(ThrottleUserId(0, id));
    EXPECT_TRUE(ThrottleUserId(100, id));
  }
  EXPECT_FALSE(ThrottleUserId(25, 10050));
  EXPECT_FALSE(ThrottleUserId(75, 10099));
  EXPECT_TRUE(ThrottleUserId(1, 10100));
  EXPECT_TRUE(ThrottleUserId(25, 10023));
}

TEST_F(Configuration, ForcingConditionsComeBeforeTheRollOut) {
  set("AppBridgeRewrite", "false");
  rig.host().device.kind = engine::Platform::Android;
  rig.host().device.phone = true;
  set("PercentUniGameDetailsPageOnAndroidPhone", "85");
  rig.host().players.local.set({});
  EXPECT_FALSE(flags::IsUniGameDetailsPageEnabled());
  arrive("1234");
  EXPECT_TRUE(flags::IsUniGameDetailsPageEnabled());
  set("PercentUniGameDetailsPageOnAndroidPhone", "84");
  EXPECT_FALSE(flags::IsUniGameDetailsPageEnabled());
  rig.host().native.gameDetailsInApp = true;
  EXPECT_TRUE(flags::IsUniGameDetailsPageEnabled());
}

TEST_F(Configuration, TheLogInMethodAndItsTestsDecideTheScreens) {
  struct Case {
    const char *method, *iosTest;
    bool inApp, telvi;
  };
  for (const Case& c : {Case{"0", "Control", false, false}, Case{"0", "Variation2", true, false},
                        Case{"1", "Variation1", true, false}, Case{"2", "Variation2", false, true}}) {
    Configuration::set("NewABTestFramework2", "true");
    set("UniAppLoginMethod", c.method);
    rig.host().settings.setVariation("iOS.Authentication.UniLoginAndSignup2", c.iosTest);
    EXPECT_EQ(flags::UniAppLoginUIEnabled(), c.inApp) << c.method << c.iosTest;
    EXPECT_EQ(flags::TelviLoginEnabled(), c.telvi) << c.method;
  }
}

TEST_F(Configuration, TheGameGridTestFallsBackToItsSettings) {
  set("UniAppGameSortGridABTestEnabled", "true");
  set("NewABTestFramework2", "true");
  set("UniAppGameSortGridRows", "5");
  const auto inTest = [&](const char* variation) {
    rig.host().settings.setVariation("GlobalUsers.GameSorts.GameGrid", variation);
    return std::tuple(flags::UniAppGameSortView::useGameSortGrid(), flags::UniAppGameSortView::getInitialNumberOfRows(),
                      flags::UniAppGameSortView::useGridMediumTile());
  };
  EXPECT_EQ(inTest("Variation3"), std::tuple(true, 2, true));
  EXPECT_EQ(inTest("Variation9"), std::tuple(false, 5, false));
}

TEST_F(Configuration, UnreadableListsGiveOneWarning) {
  set("VxrUniAppChallengeItems", "[12, \"34\"");
  const auto warnings = Logging::capture([] {
                          EXPECT_TRUE(flags::GetVxrSettings::GetChallengeItems().empty());
                          EXPECT_TRUE(flags::GetVxrSettings::GetChallengeItems().empty());
                        }).warnings;
  EXPECT_EQ(warnings, std::vector<std::string>{"JSONDecode for string \"[12, \"34\"\" failed!"});
}

TEST_F(Configuration, SomeFeaturesExcludeUsersUnder13) {
  set("UniAppPercentRolloutGameDetailMoreShareButton", "100");
  rig.host().players.local.set({});
  EXPECT_FALSE(flags::GetGameDetailMoreShareButton());
  arrive("5");
  EXPECT_TRUE(flags::GetGameDetailMoreShareButton());
  arrive("5", true);
  EXPECT_FALSE(flags::GetGameDetailMoreShareButton());
}

TEST_F(Configuration, AMissingPolicyTakesItsGettersDefault) {
  const AppPolicy empty{PolicyTable{}};
  EXPECT_FALSE(empty.getSearchBar());
  EXPECT_TRUE(empty.getUseBottomBar());
  EXPECT_TRUE(empty.getShowYouTubeAgeAlert());
  EXPECT_EQ(empty.getMorePageType(), "SimplifiedMore");
  EXPECT_EQ(empty.getHomeIcon(), "UniApp/icons/ic-kivora-close");

  const AppPolicy edition{PolicyTable{{AppFeature::UseBottomBar, false}, {AppFeature::MorePageType, false}}};
  EXPECT_FALSE(edition.getUseBottomBar());
  EXPECT_EQ(edition.getMorePageType(), "SimplifiedMore");

  const AppPolicy whole{DefaultPolicy()};
  EXPECT_TRUE(whole.getChatPlayTogether());
  EXPECT_FALSE(whole.getChatHeaderHomeButton());
  EXPECT_FALSE(whole.getShowYouTubeAgeAlert());
  EXPECT_EQ(whole.getAboutPageType(), "About");
  rig.host().players.local.set(engine::LocalPlayer{.id = "1", .under13 = true});
  EXPECT_TRUE(whole.getShowYouTubeAgeAlert());
}

TEST(Edition, IsWhatTheHostSaysOfIt) {
  Rig rig{{.settings = {
               {"UniAppPolicyUseZumo", "true"},
               {"UniAppPolicyJSON", R"({"MorePageType": "QxmMore", "Notifications": true, "UseBottomBar": false})"}}}};
  const AppPolicy edition = policyOfRun();
  EXPECT_EQ(edition.getMorePageType(), "QxmMore");
  EXPECT_TRUE(edition.getNotifications());
  EXPECT_FALSE(edition.getUseBottomBar());
  EXPECT_FALSE(edition.getSearchBar());  // not told of
}

}  // namespace
