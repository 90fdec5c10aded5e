#include <gmock/gmock.h>

#include "common/catalog/actions.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/toasts/slices.h"
#include "tests/common/Client.h"

namespace {

using testing::HasSubstr;

class Catalog : public Client {
 protected:
  CatalogItem item(const ItemId& id) const { return *valueOf(slices::CatalogItems).get(id); }
  CatalogList list(const std::string& name) const { return *valueOf(slices::CatalogLists).get(name); }
  Resale resale(const AssetId& id) const { return *valueOf(slices::Resales).get(id); }
};

TEST_F(Catalog, ACategoryComesPageByPage) {
  result(thunks::FetchCatalogSort(session, "4.0", "Accessories", ""));
  const std::size_t first = list("4.0").items.size();
  EXPECT_EQ(first, 30u);
  EXPECT_FALSE(item(list("4.0").items.front()).name.empty());
  result(thunks::FetchCatalogSort(session, "4.0", "Accessories", ""));
  EXPECT_GT(list("4.0").items.size(), first);
  const std::vector<ItemId> items = list("4.0").items;
  EXPECT_EQ(std::set<ItemId>(items.begin(), items.end()).size(), items.size());
}

TEST_F(Catalog, AnOldCategoryStaysUntilItsNewFirstPageIsThere) {
  const auto next = [&] { return thunks::FetchCatalogSort(session, "4.0", "Accessories", ""); };
  result(next());
  result(next());
  const std::vector<ItemId> before = list("4.0").items;
  EXPECT_FALSE(thunks::RenewCatalogList(store, "4.0"));
  rig.advance(900, 1);
  EXPECT_TRUE(thunks::RenewCatalogList(store, "4.0"));
  EXPECT_EQ(list("4.0").items, before);
  result(next());
  EXPECT_EQ(list("4.0").items, std::vector<ItemId>(before.begin(), before.begin() + 30));
  result(next());
  EXPECT_EQ(list("4.0").items, before);
}

TEST_F(Catalog, WhatASearchFindsAfterItsPageHasClosedIsForgotten) {
  const auto search = [&] { result(thunks::FetchCatalogSearch(session, "uuid")); };
  store.dispatch(actions::SetCatalogList{"uuid", share(CatalogList{.keyword = "hat"})});
  search();
  EXPECT_FALSE(list("uuid").items.empty());
  store.dispatch(actions::SetCatalogList{"uuid", share(CatalogList{.keyword = "hat"})});
  auto late = thunks::FetchCatalogSearch(session, "uuid");
  store.dispatch(actions::RemoveCatalogList{"uuid"});
  result(late);
  EXPECT_TRUE(valueOf(slices::CatalogLists).empty());
}

TEST_F(Catalog, AThingHasDetailsRecommendationsAndFriends) {
  result(thunks::FetchCatalogSort(session, "list", "Accessories", "Hats"));
  const ItemId hat = list("list").items.front();
  result(thunks::FetchItemData(session, hat));
  result(thunks::GetRecommendations(session, hat));
  EXPECT_TRUE(item(hat).hasDetails);
  EXPECT_FALSE(item(hat).recommended->empty());
  const std::size_t asked = rig.requests().size();
  result(thunks::GetRecommendations(session, hat));
  EXPECT_EQ(rig.requests().size(), asked);

  result(thunks::GetFavorite(session, hat));
  EXPECT_FALSE(valueOf(slices::CatalogFavorites).get(hat));
  result(thunks::SetFavorite(session, hat, true));
  EXPECT_TRUE(valueOf(slices::CatalogFavorites).get(hat));
  rig.answer("DELETE", "*/favorite", 429, "{}");
  (void)thunks::SetFavorite(session, hat, false);
  rig.advance(60);
  EXPECT_TRUE(valueOf(slices::CatalogFavorites).get(hat)) << "it was refused";
}

TEST_F(Catalog, AFavoriteWhoseAnswerIsLostIsWhatTheSiteSays) {
  const AssetId hat("9");
  rig.fail("POST", "*/favorite", HttpProblem::TimedOut);
  rig.answer("GET", "*/favorite", 200, "{}");
  (void)thunks::SetFavorite(session, hat, true);
  rig.advance(60);
  EXPECT_TRUE(valueOf(slices::CatalogFavorites).get(hat));
}

TEST_F(Catalog, UsersSellToEachOther) {
  const AssetId hat("9");
  rig.answer("GET", "*/assets/9/users/*", 200,
             R"({"data":[{"userAssetId":1,"serialNumber":7},{"userAssetId":2},{"userAssetId":3,"price":0}]})");
  rig.answer("PATCH", "*/assets/9/resellable-copies/1", 200, "{}");
  result(thunks::FetchSellPageData(session, hat));
  EXPECT_EQ(resale(hat).own.front().serialNumber, "7");
  EXPECT_EQ(resale(hat).own.back().price, 0);
  result(thunks::ChangeSale(session, "1", hat, 50));
  EXPECT_EQ(rig.requests().back().body, R"({"price":50})");
  EXPECT_EQ(resale(hat).own.back().price, 50);
  EXPECT_EQ(valueOf(slices::CurrentToastMessage)->toastMessage, "Feature.Catalog.Label.SellSuccess");
  result(thunks::ChangeSale(session, "1", hat, std::nullopt));
  EXPECT_EQ(rig.requests().back().body, R"({"price":""})");
  EXPECT_EQ(resale(hat).own.back().price, std::nullopt);

  rig.answer("GET", "*/assets/9/resellers*", 200,
             R"({"data":[{"userAssetId":4,"price":20,"seller":{"id":5,"name":"Ada"}}],"nextPageCursor":"b"})");
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::First));
  EXPECT_EQ(item(hat).shownPrice(), 20);
  rig.answer("GET", "*/assets/9/resellers*cursor=b", 200, R"({"data":[{"userAssetId":5,"price":30}]})");
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::Next));
  EXPECT_EQ(resale(hat).sellers.size(), 2u);
  rig.answer("GET", "*/assets/9/resellers*", 200, R"({"data":[]})");
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::First));
  EXPECT_TRUE(resale(hat).sellers.empty());
  EXPECT_NE(item(hat).shownPrice(), 20);
  rig.answer("GET", "*/assets/9/resellers*", 200,
             R"({"data":[{"userAssetId":1,"price":50,"seller":{"id":)" + me + "}}]}");
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::First));
  EXPECT_EQ(item(hat).shownPrice(), 50) << "Only the user sells it";
}

TEST_F(Catalog, OnesOwnOffersHideNobodyElses) {
  const AssetId hat("9");
  const auto page = [&](const std::string& seller, const char* next) {
    return R"({"data":[{"userAssetId":)" + seller + R"(,"price":20,"seller":{"id":)" + seller +
           R"(}}],"nextPageCursor":)" + next + "}";
  };
  rig.answer("GET", "*/assets/9/resellers*", 200, page(me, R"("b")"));
  rig.answer("GET", "*/assets/9/resellers*cursor=b", 200, page("5", "null"));
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::First));
  ASSERT_EQ(resale(hat).sellers.size(), 1u);
  EXPECT_EQ(resale(hat).sellers.front().ownerId, "5");
  EXPECT_TRUE(resale(hat).moreSellers.isAtEnd());

  rig.answer("GET", "*/assets/9/resellers*", 200, page("5", R"("b")"));
  rig.answer("GET", "*/assets/9/resellers*cursor=b", 200, R"({"data":[],"nextPageCursor":null})");
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::First));
  result(thunks::FetchAssetResellers(session, hat, thunks::SellersPage::Next));
  EXPECT_TRUE(resale(hat).moreSellers.isAtEnd()) << "The page after the last one is empty";
}

TEST_F(Catalog, WhatIsBoughtWhileItsDetailsAreOnTheirWayIsOwned) {
  const ItemId hat = AssetId("10006");
  const auto release = rig.hold("GET", "*/catalog/items/10006/details*", httpReply(200, R"({"owned":false})"));
  const auto details = thunks::FetchItemData(session, hat);
  rig.advance(1);
  rig.answer("GET", "*/catalog/items/10006/details*", 200, R"({"owned":true})");
  thunks::ChangeItem(store, hat, [](CatalogItem& item) { item.isOwned = true; });
  release();
  result(details);
  EXPECT_TRUE(item(hat).isOwned);
}

TEST_F(Catalog, AnAnswerThatTellsNothingOfAThingHasFailed) {
  const ItemId hat = AssetId("10006");
  rig.answer("GET", "*/catalog/items/10006/details*", 200, "{}");
  EXPECT_THROW(result(thunks::FetchItemData(session, hat)), JsonError);
}

TEST_F(Catalog, ASearchWithoutAListHasFoundNothing) {
  store.dispatch(actions::SetCatalogList{"uuid", share(CatalogList{.keyword = "hat"})});
  rig.answer("GET", "*/search/items/details*", 200, "{}");
  result(thunks::FetchCatalogSearch(session, "uuid"));
  EXPECT_TRUE(list("uuid").items.empty() && list("uuid").next.isAtEnd());
}

TEST_F(Catalog, ASearchGoesOnWithTheWordThatTheCatalogHasUnderstood) {
  const auto search = [&](const char* reply) {
    rig.answer("GET", "*/search/items/details*", 200, reply);
    result(thunks::FetchCatalogSearch(session, "uuid"));
    return rig.requests().back().url;
  };
  store.dispatch(actions::SetCatalogList{"uuid", share(CatalogList{.keyword = "hatt"})});
  EXPECT_THAT(search(R"({"data":[{"id":1,"itemType":"Asset"}],"nextPageCursor":"b"})"), HasSubstr("keyword=hatt&"));
  EXPECT_EQ(list("uuid").keyword, "hatt");
  (void)search(R"({"keyword":"hat","data":[{"id":2,"itemType":"Asset"}],"nextPageCursor":"c"})");
  EXPECT_EQ(list("uuid").keyword, "hat");
  EXPECT_THAT(search(R"({"data":[{"id":3,"itemType":"Asset"}]})"), HasSubstr("keyword=hat&"));
  EXPECT_EQ(list("uuid").keyword, "hat");
}

}  // namespace
