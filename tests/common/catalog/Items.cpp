#include <gtest/gtest.h>

#include "base/Json.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "engine/Host.h"
#include "tests/common/Client.h"

namespace {

class Items : public Client {
 protected:
  void learn(ItemSource source, const std::string& entries, std::optional<AssetType> type = {}) {
    thunks::LearnItems(store, source, Json::parse(entries), type);
  }
  CatalogItem item(const ItemId& id) const {
    const Shared<CatalogItem> known = valueOf(slices::CatalogItems).get(id);
    return known ? *known : CatalogItem();
  }
};

TEST_F(Items, EachReplyAddsWhatItTells) {
  const AssetId hat("12");
  learn(ItemSource::Inventory, R"([{"assetId":12,"assetName":"Top Hat"},{"assetName":"Nobody's"}])", AssetType::Hat);
  learn(ItemSource::Listing, R"([{"id":12,"itemType":"Asset","price":70,"itemRestrictions":["LimitedUnique"],
                                  "unitsAvailableForConsumption":0,"numberKivoraHasAvailable":5}])");
  EXPECT_EQ(item(hat).name, "Top Hat");
  EXPECT_EQ(item(hat).assetType, AssetType::Hat);
  EXPECT_EQ(item(hat).shownPrice(), 70);
  EXPECT_TRUE(item(hat).isResellable());
  EXPECT_EQ(valueOf(slices::CatalogItems).size(), 1u);

  const auto before = valueOf(slices::CatalogItems).get(hat);
  learn(ItemSource::Listing, R"([{"id":12,"itemType":"Asset","price":70}])");
  EXPECT_EQ(valueOf(slices::CatalogItems).get(hat), before) << "nothing new, nothing to draw again";
}

TEST_F(Items, ARecommendationNeverReplacesWhatTheDetailsSay) {
  const char* const RECOMMENDED =
      R"([{"item":{"assetId":12,"name":"Old","price":5},"product":{"id":3,"isFree":true}}])";
  learn(ItemSource::RecommendedAsset, RECOMMENDED);
  EXPECT_EQ(item(AssetId("12")).price, 0);
  learn(ItemSource::Details, R"([{"id":12,"itemType":"Asset","name":"New","price":9}])");
  learn(ItemSource::RecommendedAsset, RECOMMENDED);
  EXPECT_EQ(item(AssetId("12")).name, "New");
  EXPECT_EQ(item(AssetId("12")).price, 9);
}

TEST_F(Items, ABundleThatBelongsToEverybodyCostsNothing) {
  const std::pair<const char*, std::optional<double>> CASES[] = {
      {R"([{"id":1,"product":{"id":7,"isPublicDomain":true}}])", 0},
      {R"([{"id":1,"product":{"id":7,"isPublicDomain":true,"priceInTokka":5}}])", 5},
      {R"([{"id":1,"product":{"id":7}}])", std::nullopt},
      {R"([{"id":1,"name":"Aviator"}])", std::nullopt}};
  for (const auto& [json, price] : CASES) {
    store.reset({});
    learn(ItemSource::BundleDetails, json);
    EXPECT_EQ(item(BundleId("1")).price, price) << json;
  }
}

TEST_F(Items, ABundleHoldsAssetsAndTheOutfitThatShowsIt) {
  const std::string content =
      R"([{"id":5,"type":"Asset","name":"Left Arm","owned":true},{"id":5,"type":"UserOutfit"}])";
  learn(ItemSource::BundleDetails, R"([{"id":5,"bundleType":1,"items":)" + content + "}]");
  learn(ItemSource::BundleContent, content);
  EXPECT_EQ(item(BundleId("5")).bundleType, BundleType::BodyParts);
  EXPECT_EQ(item(BundleId("5")).content, (std::vector<ItemId>{AssetId("5"), {ItemType::UserOutfit, "5"}}));
  EXPECT_TRUE(item(AssetId("5")).isOwned);
  EXPECT_EQ(valueOf(slices::CatalogItems).size(), 2u);
}

TEST_F(Items, ThePlatformTellsWhatAThingIs) {
  rig.answer("GET", "*places/12/product-info", 200,
             R"({"name":"Top Hat","assetTypeId":8,"genre":"Fantasy","created":"2019-05-01T10:00:00Z",
                 "updated":"2020-06-02T10:00:00Z","minimumMembershipLevel":1,"productId":7})");
  CatalogItem hat;
  rig.host().content.productInfo("12").andThen([&](const engine::ProductInfo& info) { hat.learn(info); });
  rig.settle();
  EXPECT_EQ(hat.assetType, AssetType::Hat);
  EXPECT_EQ(hat.genres, std::vector<std::string>{"Fantasy"});
  EXPECT_EQ(hat.created, "2019-05-01T10:00:00Z");
  EXPECT_EQ(hat.updated, "2020-06-02T10:00:00Z");
  EXPECT_EQ(hat.membershipLevel, 1);
}

}  // namespace
