#include "app/games/GameCard.h"

#include <gtest/gtest.h>

#include "app/games/AppFeaturedGameTile.h"
#include "app/games/VxrGameTile.h"
#include "app/games/reportQuickGameLaunch.h"
#include "common/events/NotificationType.h"
#include "common/games/GameSorts.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/navigation/slices.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "common/toasts/slices.h"
#include "common/users/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using namespace vuxel;

class GameCardTest : public testing::Test {
 protected:
  GameCardTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    (void)thunks::RefreshGameSorts(around.session, {Constants::GameSortGroups::Games}, "");
    rig.advance(2);
    entry = (*around.store.state()[slices::GameSortsContents].find("Popular"))->entries[0];
  }
  void show(bool friendFooterEnabled = false) {
    const analytics::EventStream& stream = around.analytics.EventStream;
    const app::QuickGameLaunchReports reports = {
        .entry = [&stream] { app::reportQuickGameLaunchEntry(stream); },
        .success = [&stream] { app::reportQuickGameLaunchSuccess(stream); },
        .failure = [&stream](const std::string& reason) { app::reportQuickGameLaunchFailed(stream, reason); }};
    around.show(Row({Gap = 10}, {{"Card", make<app::GameCard>({.entry = entry,
                                                               .size = SIZE,
                                                               .reportQuickGameLaunch = reports,
                                                               .friendFooterEnabled = friendFooterEnabled})},
                                 {"Other", make<app::GameCard>({.entry = entry, .size = SIZE})}}));
    rig.advance(0.5);
  }
  std::size_t launches() const {
    return static_cast<std::size_t>(std::ranges::count(rig.broadcasts(), numberOf(NotificationType::LAUNCH_GAME),
                                                       &engine::NativeHost::Broadcast::type));
  }
  std::vector<std::string> reported() {  // of games that were to start at once
    around.analytics.EventStream.releaseKVREventStream();
    std::vector<std::string> stages;
    for (const auto& entry : rig.analytics()) {
      if (entry.name != "quickGameLaunch") continue;
      stages.push_back(entry.fields.at("stg"));
      if (entry.fields.contains("reason")) stages.back() += " " + entry.fields.at("reason");
    }
    return stages;
  }
  std::string page() { return getCurrentPage(around.store.state()).key(); }
  bool isFilling() const {
    return std::ranges::any_of(rig.dump(), [](const auto& shown) { return shown.path.ends_with("Launch/Fill"); });
  }

  static constexpr Vector2 SIZE = {150, 240}, MIDDLE = {75, 120};
  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
  GameSortEntry entry;
};

TEST_F(GameCardTest, ATapOpensTheGamesPageAndHoldingStartsTheGame) {
  show();
  EXPECT_TRUE(rig.findText("41.1K"));  // people who play it
  const int finger = rig.press(MIDDLE);
  rig.advance(0.3);
  EXPECT_EQ(launches(), 0u);
  EXPECT_EQ(reported(), std::vector<std::string>{"entry"});
  rig.advance(0.4);
  EXPECT_EQ(launches(), 1u);
  EXPECT_EQ(reported(), (std::vector<std::string>{"entry", "success"}));
  rig.release(finger);
  rig.advance(0.5);
  EXPECT_EQ(launches(), 1u);
  EXPECT_NE(page(), "GameDetail:" + entry.universeId);
  rig.tap(MIDDLE);
  rig.advance(0.2);
  EXPECT_EQ(page(), "GameDetail:" + entry.universeId);
}

TEST_F(GameCardTest, ItShrinksButNotAwayFromAFingerAtItsEdge) {
  show();
  const int finger = rig.press({3, 120});
  rig.advance(0.1);
  rig.release(finger);
  rig.advance(0.2);
  EXPECT_EQ(page(), "GameDetail:" + entry.universeId);
}

TEST_F(GameCardTest, ATapOnASponsoredGameIsCounted) {
  entry.isSponsored = true;
  entry.adId = "ad-7";
  show();
  rig.tap(MIDDLE);
  rig.advance(1);
  const auto& requests = rig.requests();
  EXPECT_EQ(std::ranges::count_if(requests,
                                  [](const auto& request) {
                                    return request.url.ends_with("sponsored-games/click") && request.body == "\"ad-7\"";
                                  }),
            1);
}

TEST_F(GameCardTest, LettingGoInTimeStartsNothing) {
  show();
  const int finger = rig.press(MIDDLE);
  rig.advance(0.3);
  const int second = rig.press(MIDDLE + Vector2(SIZE.x, 0));  // one card at a time
  rig.advance(0.05);
  rig.release(second);
  rig.release(finger);
  rig.advance(0.05);
  EXPECT_TRUE(isFilling());
  rig.advance(2);
  EXPECT_FALSE(isFilling());
  EXPECT_EQ(launches(), 0u);
  EXPECT_NE(page(), "GameDetail:" + entry.universeId);
}

TEST_F(GameCardTest, AGameThatCannotBePlayedSaysWhy) {
  site.world.games.at(entry.universeId).playability = "UnderReview";
  show();
  const int finger = rig.press(MIDDLE);
  rig.advance(1.5);
  EXPECT_EQ(launches(), 0u);
  const Shared<ToastMessage> toast = around.store.state()[slices::CurrentToastMessage];
  ASSERT_TRUE(toast);
  EXPECT_EQ(toast->toastMessage, "Feature.GamePage.QuickLaunch.LaunchError.UnderReview");
  EXPECT_EQ(reported(), (std::vector<std::string>{"entry", "failed UnderReview"}));
  EXPECT_FALSE(isFilling());
  rig.release(finger);
  rig.advance(0.5);
  EXPECT_NE(page(), "GameDetail:" + entry.universeId);
}

TEST_F(GameCardTest, WhatCouldNotBeAskedIsAskedAgainWhenItIsHeldAgain) {
  rig.answer("GET", "*multiget-playability-status*", {httpReply(400, "{}")}, 1);
  show();
  for (const std::size_t expected : {0u, 1u}) {
    const int finger = rig.press(MIDDLE);
    rig.advance(1.5);
    rig.release(finger);
    rig.advance(0.5);
    EXPECT_EQ(launches(), expected);
  }
}

TEST_F(GameCardTest, FriendsWhoPlayTakeThePlaceOfTheFigures) {
  around.store.dispatch(actions::AddUser{share(User{.id = "1002", .name = "Oak", .isFriend = true})});
  around.store.dispatch(actions::SetGameUserIsPlaying{"1002", entry.universeId});
  show(true);
  rig.tap({75, 200});
  rig.advance(0.2);
  EXPECT_EQ(around.store.state()[slices::CentralOverlay].type, OverlayType::PlacesList);
}

TEST_F(GameCardTest, OtherTilesShowTheSameGame) {
  around.show(Column({Gap = 20}, {{"Featured", make<app::AppFeaturedGameTile>({.entry = entry, .size = {150, 250}})},
                                  {"Vxr", make<app::VxrGameTile>({.universeId = entry.universeId, .width = 100})}}));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("41.1K"));
  rig.find("Vxr/Name/Text");
  rig.tap(MIDDLE + Vector2(SIZE.x, 0));  // over the next cell
  rig.advance(0.2);
  EXPECT_EQ(page(), "GameDetail:" + entry.universeId);
}

}  // namespace
