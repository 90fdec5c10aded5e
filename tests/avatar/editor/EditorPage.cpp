#include "avatar/editor/EditorPage.h"

#include <gtest/gtest.h>

#include "avatar/pages/slices.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/navigation/thunks.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

class EditorPageTest : public testing::Test {
 protected:
  EditorPageTest() {
    around.session.begin(site.world.userId);
    around.store.dispatch(actions::SetLocalUserId{site.world.userId});
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    (void)thunks::GetAvatarData(around.session);
    (void)thunks::GetAvatarRules(around.session);
    rig.advance(1);
  }
  void open(PagePlace place) {
    around.store.dispatch(actions::OpenCategory{PageTable::Redesigned, place.category, place.tab});
    if (!std::exchange(_isShown, true)) around.show(vuxel::make<EditorPage>({}));
    rig.advance(1);
  }
  void open(RecommendedFor kind) { open(*placeOf(PageTable::Redesigned, kind)); }
  void tap(const char* path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }
  bool isMarked(int card) { return rig.find("Items/" + std::to_string(card) + "/Item").findBelow("Selection"); }
  const Avatar& avatar() const { return *around.store.state()[slices::Avatar]; }
  std::vector<AssetId> hats() const {
    const auto hats = avatar().worn->find(AssetType::Hat);
    return hats == avatar().worn->end() ? std::vector<AssetId>() : hats->second;
  }

  site::Site site;
  Rig rig{{.settings = {{"UniAppEnableAERedesign3", "true"}}, .site = site.responder()}};
  Surroundings around;

 private:
  bool _isShown = false;
};

TEST_F(EditorPageTest, WhatWasWornStandsFirstAndStaysThereUntilThePageOpensAgain) {
  open(AssetType::Hat);
  ASSERT_EQ(hats().size(), 1U);
  const AssetId old = hats().front();
  EXPECT_TRUE(isMarked(0));
  EXPECT_FALSE(isMarked(3));
  tap("Items/3/Item");
  EXPECT_TRUE(isMarked(3));
  tap("Items/0/Item");
  EXPECT_FALSE(isMarked(0));
  EXPECT_TRUE(isMarked(3));
  ASSERT_EQ(hats().size(), 1U);
  EXPECT_NE(hats().front(), old);
  open(AssetType::Shirt);
  open(AssetType::Hat);
  EXPECT_TRUE(isMarked(0));
  EXPECT_FALSE(isMarked(3));
}

TEST_F(EditorPageTest, NoCardMovesWhenTheDetailsOverThemClose) {
  const PageInfo editor = {.name = AppPage::AvatarEditor};
  thunks::ResetNavigationHistory(around.store, {makeRoute({editor, {.name = AppPage::ItemDetails}})});
  open(AssetType::Hat);
  tap("Items/3/Item");
  thunks::ResetNavigationHistory(around.store, {makeRoute({editor})});
  rig.advance(1);
  EXPECT_TRUE(isMarked(3));
}

TEST_F(EditorPageTest, AThingThatIsLostGoesFromTheList) {
  open(AssetType::Hat);
  const std::size_t count = rig.find("Items").children().size();
  around.store.dispatch(actions::RevokeAsset{AssetType::Hat, hats().front()});
  rig.advance(1);
  EXPECT_TRUE(hats().empty());
  EXPECT_EQ(rig.find("Items").children().size(), count - 1);
}

TEST_F(EditorPageTest, AFourthHatIsRefused) {
  open(AssetType::Hat);
  tap("Items/1/Item");
  tap("Items/2/Item");
  const std::vector<AssetId> three = hats();
  ASSERT_EQ(three.size(), 3U);
  tap("Items/3/Item");
  EXPECT_EQ(hats(), three);
  EXPECT_FALSE(isMarked(3));
  tap("Items/1/Item");
  tap("Items/3/Item");
  EXPECT_TRUE(isMarked(3));
}

TEST_F(EditorPageTest, AnEmoteGoesIntoTheOpenSlotAndIsMarkedThereOnly) {
  open(AssetType::Emote);
  tap("Slots/Row/Entries/3");
  tap("Items/1/Item");
  ASSERT_TRUE(avatar().emotes->contains(3));
  EXPECT_TRUE(isMarked(1));
  tap("Slots/Row/Entries/4");
  EXPECT_FALSE(isMarked(1));
  open({1, 0});
  open(AssetType::Emote);  // the slot is still open
  tap("Items/0/Item");
  EXPECT_TRUE(avatar().emotes->contains(4));
  tap("Items/0/Item");
  EXPECT_FALSE(avatar().emotes->contains(4));
}

TEST_F(EditorPageTest, AListThatCouldNotBeHadIsNoEmptyOne) {
  rig.answer("GET", "*inventory*", {httpReply(HttpProblem::DnsResolve)}, 5);
  open(AssetType::Hat);
  rig.advance(40);
  EXPECT_FALSE(rig.engine().root().findBelow("Items"));
  tap("Retry");
  rig.advance(2);
  EXPECT_TRUE(rig.engine().root().findBelow("Items"));
}

TEST_F(EditorPageTest, AListThatFailedWhileNobodyLookedIsThereForWhoComes) {
  rig.answer("GET", "*inventory*", {httpReply(403, "")}, 1);
  open(AssetType::Hat);
  thunks::ResetNavigationHistory(around.store, {makeRoute({{.name = AppPage::AvatarEditor}})});
  rig.advance(2);
  EXPECT_TRUE(rig.engine().root().findBelow("Items"));
}

TEST_F(EditorPageTest, ACostumeIsPutOnAndThePlusKeepsWhatIsWorn) {
  open({1, 0});
  const Shared<Worn> before = avatar().worn;
  tap("Items/3/Item");
  EXPECT_NE(*avatar().worn, *before);
  EXPECT_TRUE(isMarked(3));
  tap("Items/0/Item");
  EXPECT_EQ(around.store.state()[slices::CentralOverlay].type, OverlayType::SaveOutfitPrompt);
}

}  // namespace
}  // namespace avatar
