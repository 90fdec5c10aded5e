#include <gmock/gmock.h>

#include "avatar/pages/slices.h"
#include "avatar/wardrobe/Keeper.h"
#include "avatar/wardrobe/OwnershipEvents.h"
#include "avatar/wardrobe/Saver.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/cardPicture.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/events/ConnectionState.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/toasts/slices.h"
#include "tests/avatar/wardrobe/WardrobeTest.h"

namespace avatar {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Loading : public WardrobeTest {
 protected:
  Shared<Owned<AssetId>> hats() const { return valueOf(slices::OwnedAssets).get(AssetType::Hat); }
};

TEST_F(Loading, AnInventoryComesPageByPageFromTheRunningEditorsService) {
  use(Editor::Redesigned);
  rig.answer("GET", "*/v2/users/1001/inventory/8/*cursor=", 200,
             R"({"data":[{"assetId":1,"assetName":"Fez"},{"assetId":2}],"nextPageCursor":"a%3D"})");
  rig.answer("GET", "*/v2/users/1001/inventory/8/*cursor=a%3D", 200, R"({"data":[{"assetId":2},{"assetId":3}]})");
  result(thunks::GetUserInventory(session, AssetType::Hat));
  EXPECT_THAT(hats()->ids, ElementsAre("1", "2"));
  EXPECT_EQ(valueOf(slices::CatalogItems).get(AssetId("1"))->name, "Fez");
  result(thunks::GetUserInventory(session, AssetType::Hat));
  EXPECT_THAT(hats()->ids, ElementsAre("1", "2", "3"));
  EXPECT_EQ(asked().size(), 2u);
  result(thunks::GetUserInventory(session, AssetType::Hat));
  EXPECT_EQ(asked().size(), 0u) << "that was the last page";
}

TEST_F(Loading, APageThatFailsIsAskedForAgain) {
  const char* const LIST = "*/users/inventory/list-json*assetTypeId=8*";
  rig.answer("GET", LIST, 400, "{}");
  EXPECT_THROW(result(thunks::GetUserInventory(session, AssetType::Hat)), Failure);
  EXPECT_THAT(rig.warnings(), testing::Contains(HasSubstr("failed to fetch user inventory")));
  EXPECT_EQ(hats(), nullptr);
  EXPECT_EQ(thunks::GetUserInventory.GetFetchingStatus(store.state(), AssetType::Hat), RetrievalStatus::Failed);
  rig.answer("GET", LIST, 200, R"({"Data":{"Items":[{"Item":{"AssetId":7,"Name":"Bowler"}}]}})");
  result(thunks::GetUserInventory(session, AssetType::Hat));
  EXPECT_THAT(hats()->ids, ElementsAre("7"));
  EXPECT_TRUE(hats()->next.isAtEnd());
}

TEST_F(Loading, CostumesBringTheirDetails) {
  rig.answer("GET", "*/v1/users/1001/outfits?page=1&itemsPerPage=25&isEditable=true", 200, R"({"data":[{"id":7001}]})");
  rig.answer("GET", "*/v1/users/1001/outfits?page=2*", 200, R"({"data":[]})");
  rig.answer("GET", "*/v1/outfits/7001/details", 200,
             R"({"name":"Blue","assets":[{"id":9,"name":"Cap","assetType":{"id":8}}],"isEditable":true})");
  result(thunks::GetUserOutfits(session, CostumeList::Own));
  EXPECT_EQ(valueOf(slices::Outfits).get(OutfitId("7001"))->name, "Blue");
  EXPECT_EQ(valueOf(slices::CatalogItems).get(AssetId("9"))->assetType, AssetType::Hat);
  EXPECT_FALSE(valueOf(slices::OwnedOutfits).get(CostumeList::Own)->next.isAtEnd());
  result(thunks::GetUserOutfits(session, CostumeList::Own));
  EXPECT_TRUE(valueOf(slices::OwnedOutfits).get(CostumeList::Own)->next.isAtEnd());
}

TEST_F(Loading, ATapOnACostumeAsksForDetailsThatAreMissing) {
  result(thunks::GetAvatarData(session));
  const Shared<Avatar> before = valueOf(slices::Avatar);
  for (const char* const useless : {"{}", "[]"}) {
    rig.answer("GET", "*/v1/outfits/7001/details", 200, useless);
    EXPECT_THROW(result(thunks::EquipOutfit(session, "7001")), Failure);
    EXPECT_TRUE(valueOf(slices::CurrentToastMessage));
    EXPECT_EQ(valueOf(slices::Avatar), before);
  }
  const std::string SHIRT = R"({"assets":[{"id":9,"assetType":{"id":11}}]})";
  rig.answer("GET", "*/v1/outfits/7001/details", 200, SHIRT);
  result(thunks::EquipOutfit(session, "7001"));
  EXPECT_EQ(*valueOf(slices::Avatar)->worn, (Worn{{AssetType::Shirt, {"9"}}}));

  const auto release = rig.hold("GET", "*/v1/outfits/7002/details", httpReply(200, SHIRT));
  (void)thunks::EquipOutfit(session, "7002");
  thunks::ToggleEquipAsset(store, AssetType::Shirt, "8");
  release();
  rig.advance(1);
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "8")) << "a later wish";

  const auto first = rig.hold("GET", "*/v1/outfits/7003/details", httpReply(200, SHIRT));
  const auto second =
      rig.hold("GET", "*/v1/outfits/7004/details", httpReply(200, R"({"assets":[{"id":10,"assetType":{"id":11}}]})"));
  for (const char* const id : {"7003", "7004"}) (void)thunks::EquipOutfit(session, id);
  for (const auto& answer : {first, second}) {
    answer();
    rig.advance(1);
  }
  EXPECT_TRUE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, "10")) << "the costume that was tapped last";
}

TEST_F(Loading, ACostumeThatIsRefusedCostsNothingThatWasChosenBefore) {
  result(thunks::GetAvatarData(session));
  rig.answer("GET", "*/v1/outfits/7001/details", 400, "{}");
  const auto isWearing = [this](const char* shirt) {
    return isWorn(*valueOf(slices::Avatar)->worn, AssetType::Shirt, shirt);
  };
  const auto release =
      rig.hold("GET", "*/v1/outfits/7002/details", httpReply(200, R"({"assets":[{"id":9,"assetType":{"id":11}}]})"));
  (void)thunks::EquipOutfit(session, "7002");
  EXPECT_THROW(result(thunks::EquipOutfit(session, "7001")), Failure);
  release();
  rig.advance(1);
  EXPECT_TRUE(isWearing("9"));

  auto turn = turnToDress().enter();
  site.world.user().items.push_back("10133");
  (void)wearPackage({"10133"});
  EXPECT_THROW(result(thunks::EquipOutfit(session, "7001")), Failure);
  turn = nullptr;
  rig.advance(3);
  EXPECT_TRUE(isWearing("10133"));
}

TEST_F(Loading, ThingsAndBundlesAreRecommended) {
  use(Editor::Redesigned);
  result(thunks::GetRecommendedItems(session, AssetType::Hat));
  result(thunks::GetRecommendedBundles(session, BundleType::BodyParts));
  const auto recommended = valueOf(slices::RecommendedItems);
  for (const RecommendedFor kind : {RecommendedFor(AssetType::Hat), RecommendedFor(BundleType::BodyParts)}) {
    ASSERT_FALSE(recommended.get(kind).empty());
    EXPECT_FALSE(valueOf(slices::CatalogItems).get(recommended.get(kind).front())->name.empty());
  }
}

TEST_F(Loading, ABundleThatIsTriedOnAgainIsAskedForByOneLoopOnly) {
  rig.answer("GET", "*/v1/outfits/*/details", 500, "{}");
  const auto askedInTenMinutes = [this](int times) {
    for (int i = 0; i < times; ++i) (void)thunks::TryOn(session, ItemId(ItemType::Bundle, "10377"));
    (void)asked();
    rig.advance(600);
    return asked().size();
  };
  const std::size_t usual = askedInTenMinutes(1);
  EXPECT_GT(usual, 10U);
  EXPECT_LE(askedInTenMinutes(2), usual + 1);
}

TEST_F(Loading, ThePicturesOfThingsAndCostumesAreThere) {
  for (const Editor editor : {Editor::Classic, Editor::Redesigned}) {
    use(editor);
    for (const ItemId& item : {ItemId(AssetId("10001")), ItemId(ItemType::UserOutfit, "7001")}) {
      const std::string address = rig.host().content.webAddress(cardPicture(item));
      const auto answer = site.answer({.method = "GET", .url = address, .authenticated = true});
      EXPECT_TRUE(answer && answer->reply.StatusCode == 200) << address;
    }
  }
}

TEST_F(Loading, RulesThatCannotHoldLeaveTheBuiltInOnes) {
  const AvatarRules builtIn = *valueOf(slices::AvatarRules);
  rig.answer("GET", "*/v1/avatar-rules", 200, R"({"minimumDeltaEBodyColorDifference":9,
      "scales":{"height":{"min":1,"max":0.5,"increment":0.01},"width":{"min":0.5,"max":1,"increment":0},
                "head":{"min":0.9,"max":1,"increment":0.05}},
      "defaultClothingAssetLists":{"defaultShirtAssetIds":[1,2],"defaultPantAssetIds":[3]}})");
  result(thunks::GetAvatarRules(session));
  AvatarRules expected = builtIn;
  expected.leastColorDifference = 9;
  expected.head = {0.9, 1, 0.05};
  EXPECT_EQ(*valueOf(slices::AvatarRules), expected);
}

TEST_F(Loading, ARefusedCostumeSaysWhy) {
  result(thunks::GetAvatarData(session));
  const std::pair<int, const char*> CASES[] = {{4, "Feature.Avatar.Message.InvalidName"},
                                               {1, "Feature.Avatar.Message.ReachedMaxOutfits"}};
  rig.host().settings.set("ShowMaxOutfitsErrorToast", "true");
  for (const auto& [code, message] : CASES) {
    rig.answer("POST", "*/v1/outfits/create", 400, R"({"errors":[{"code":)" + std::to_string(code) + "}]}");
    EXPECT_THROW(result(thunks::CreateOutfit(session, "Sunday")), Failure);
    EXPECT_EQ(valueOf(slices::CurrentToastMessage)->toastMessage, message);
  }
}

TEST_F(Loading, WhatComesAndGoesElsewhereIsFollowed) {
  result(thunks::GetAvatarData(session));
  const OwnershipEvents events(session);
  const AssetId hat = valueOf(slices::Avatar)->worn->at(AssetType::Hat).front();
  const auto tell = [&](const char* about, const std::string& what) {
    rig.fire("host.event", {about, "", what});
    rig.advance(1);
  };
  tell("AvatarAssetOwnershipNotifications", R"({"Type":"Grant","AssetTypeId":8,"AssetId":10006})");
  EXPECT_THAT(hats()->ids, ElementsAre("10006"));
  EXPECT_FALSE(hats()->isLoaded());
  tell("AvatarAssetOwnershipNotifications", R"({"Type":"Revoke","AssetTypeId":8,"AssetId":)" + hat + "}");
  EXPECT_FALSE(isWorn(*valueOf(slices::Avatar)->worn, AssetType::Hat, hat));
  tell("AvatarAssetOwnershipNotifications", R"({"Type":"Revoke","AssetTypeId":"8","AssetId":"10006"})");
  EXPECT_THAT(hats()->ids, ElementsAre());
  EXPECT_FALSE(valueOf(slices::CatalogItems).get(AssetId("10006"))->isOwned);
  thunks::ToggleEquipAsset(store, AssetType::Emote, "55", 3);
  tell("AvatarAssetOwnershipNotifications", R"({"Type":"Revoke","AssetTypeId":61,"AssetId":55})");
  EXPECT_FALSE(valueOf(slices::Avatar)->emotes->contains(3)) << "the service would refuse all of them";

  rig.answer("GET", "*/v1/outfits/7001/details", 200, R"({"name":"Blue","assets":[]})");
  rig.answer("GET", "*/v1/outfits/7002/details", 200, R"({"assets":[],"isEditable":true})");
  tell("AvatarOutfitOwnershipNotifications", R"({"Type":"Grant","UserOutfitId":7002})");
  tell("AvatarOutfitOwnershipNotifications", R"({"Type":"Grant","UserOutfitId":7001})");
  EXPECT_THAT(valueOf(slices::OwnedOutfits).get(CostumeList::All)->ids, ElementsAre("7001", "7002"));
  EXPECT_THAT(valueOf(slices::OwnedOutfits).get(CostumeList::Own)->ids, ElementsAre("7002"));
  EXPECT_THAT(valueOf(slices::OwnedOutfits).get(CostumeList::Preset)->ids, ElementsAre("7001"));
  rig.answer("GET", "*/v1/outfits/7001/details", 200, R"({"name":"Green","assets":[]})");
  tell("AvatarOutfitOwnershipNotifications", R"({"Type":"Update","UserOutfitId":7001})");
  EXPECT_EQ(valueOf(slices::Outfits).get(OutfitId("7001"))->name, "Green");
  tell("AvatarOutfitOwnershipNotifications", R"({"Type":"Revoke","UserOutfitId":7001})");
  EXPECT_THAT(valueOf(slices::OwnedOutfits).get(CostumeList::All)->ids, ElementsAre("7002"));
  EXPECT_THAT(valueOf(slices::OwnedOutfits).get(CostumeList::Preset)->ids, ElementsAre());
}

TEST_F(Loading, WhatCameDuringABreakIsThereAfterIt) {
  result(thunks::GetAvatarData(session));
  const OwnershipEvents events(session);
  for (const AssetType type : {AssetType::TShirt, AssetType::Hat}) result(thunks::GetUserInventory(session, type));
  result(thunks::GetUserOutfits(session, CostumeList::Own));
  const std::size_t before = hats()->ids.size();
  store.dispatch(::actions::SetConnectionState{false});
  rig.advance(1);
  std::vector<std::string>& things = site.world.user().items;
  things.insert(things.begin(), "10006");
  result(thunks::CreateOutfit(session, "Sunday"));
  rig.answer("GET", "*/users/inventory/list-json*", {httpReply(500, "")}, 1);
  rig.answer("GET", "*/users/inventory/list-json*assetTypeId=2&*", 500, "");  // keeps no other list waiting
  store.dispatch(::actions::SetConnectionState{true});
  rig.advance(9);
  EXPECT_EQ(hats()->ids.front(), "10006");
  EXPECT_EQ(hats()->ids.size(), before + 1);
  EXPECT_EQ(valueOf(slices::Outfits).get(valueOf(slices::OwnedOutfits).get(CostumeList::Own)->ids.back())->name,
            "Sunday");
}

TEST_F(Loading, WhatCameBeforeABreakStandsFirstInAListThatIsOpenedAfterIt) {
  const OwnershipEvents events(session);
  std::vector<std::string>& things = site.world.user().items;
  things.insert(things.begin(), "10006");
  rig.fire("host.event",
           {"AvatarAssetOwnershipNotifications", "", R"({"Type":"Grant","AssetTypeId":8,"AssetId":10006})"});
  for (const bool isConnected : {false, true}) {
    store.dispatch(::actions::SetConnectionState{isConnected});
    rig.advance(1);
  }
  result(thunks::GetUserInventory(session, AssetType::Hat));
  EXPECT_EQ(hats()->ids.front(), "10006");
}

TEST_F(Loading, AListThatIsRefusedAfterABreakIsNotAskedForForever) {
  const OwnershipEvents events(session);
  result(thunks::GetUserInventory(session, AssetType::Hat));
  store.dispatch(::actions::SetConnectionState{false});
  rig.advance(1);
  rig.answer("GET", "*/users/inventory/list-json*", 403, "");
  const std::size_t before = rig.requests().size();
  store.dispatch(::actions::SetConnectionState{true});
  rig.advance(60);
  EXPECT_EQ(rig.requests().size(), before + 1);
}

TEST_F(Loading, WhatAnotherDeviceBuysWhileItsDetailsAreOnTheirWayIsOwned) {
  const OwnershipEvents events(session);
  site.delay = 2;
  (void)thunks::FetchItemData(session, AssetId("10006"));  // a link has led to it
  rig.advance(1);
  site.world.user().items.emplace_back("10006");
  rig.fire("host.event",
           {"AvatarAssetOwnershipNotifications", "", R"({"Type":"Grant","AssetTypeId":8,"AssetId":10006})"});
  rig.advance(10);
  EXPECT_TRUE(valueOf(slices::CatalogItems).get(AssetId("10006"))->isOwned);
}

TEST_F(Loading, WhoComesBackSoonStillDressesOverWhatAnotherDeviceHasChanged) {
  const Keeper keeper(session, [](const kelta::State& now) { return shotOf(now).has_value(); });
  rig.advance(3);
  std::vector<std::string>& items = site.world.user().avatar.items;
  const auto comeBack = [&](const char* otherHat) {
    thunks::ResetNavigationHistory(store, {makeRoute({{.name = AppPage::Home}})});
    rig.advance(1);
    items = {otherHat};
    site.delay = 3;
    thunks::ResetNavigationHistory(store, {makeRoute({{.name = AppPage::AvatarEditor}})});
    rig.advance(0.5);
    site.delay = 0;
  };
  comeBack("10004");
  thunks::ToggleEquipAsset(store, AssetType::Hat, "10003");
  rig.advance(20);
  EXPECT_THAT(items, testing::UnorderedElementsAre("10003", "10004"));

  comeBack("10002");
  (void)thunks::EquipOutfit(session, "7005");
  rig.advance(20);
  EXPECT_FALSE(items.empty());
  EXPECT_THAT(items, testing::Not(testing::Contains("10002"))) << "a costume is worn as it is";
}

}  // namespace
}  // namespace avatar
