#include <gmock/gmock.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class CatalogTest : public testing::Test {
 protected:
  CatalogTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(1);
    open("catalog");
  }
  void open(const std::string& page) {
    rig.host().native.event.fire("DeepLink", "", R"({"url":"kivora://navigation/)" + page + R"("})");
    rig.advance(2);
  }
  void tap(const char* path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }
  long purchases() const {
    return std::ranges::count_if(rig.requests(), [](const auto& request) {
      return request.method == "POST" && request.url.find("purchases/products") != std::string::npos;
    });
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(CatalogTest, AThingIsTriedOnAndBoughtOnce) {
  const double before = site.world.user().tokka;
  tap("Items/0/Item/Tile");
  EXPECT_TRUE(rig.engine().root().findBelow("Selection"));
  tap("Buy/Button");
  const Object& confirm = rig.find("Buttons/Confirm");
  rig.tap(confirm);
  rig.tap(confirm);
  rig.advance(2);
  EXPECT_EQ(purchases(), 1);
  EXPECT_LT(site.world.user().tokka, before);
  EXPECT_TRUE(rig.findText("Purchase Complete"));
  EXPECT_FALSE(rig.engine().root().findBelow("Selection"));
  tap("Items/0/Item/Tile");
  EXPECT_TRUE(rig.findText("Customize"));
}

TEST_F(CatalogTest, AfterALostAnswerTheSiteSaysWhetherItWasBought) {
  tap("Items/0/Item/Tile");
  tap("Buy/Button");
  rig.answer("POST", "https://economy.*", {httpReply(HttpProblem::TimedOut)});
  tap("Buttons/Confirm");
  EXPECT_EQ(purchases(), 1);
  EXPECT_FALSE(rig.findText("Purchase Complete"));
  EXPECT_FALSE(rig.findText("Customize"));
}

TEST_F(CatalogTest, WhatIsRecommendedOpensAboveAndBackTheFirstIsTriedOnAgain) {
  tap("Items/0/Item/Tile");
  tap("Header/Handle");
  rig.drag({180, 450}, {0, -350}, 0.3);
  rig.advance(2);
  tap("Recommended/Items/0");
  const Object& recommended = rig.find("Recommended/Items/0");
  EXPECT_TRUE(recommended.findBelow("Selection"));
  rig.back();
  rig.advance(2);
  EXPECT_FALSE(recommended.findBelow("Selection"));
  EXPECT_TRUE(rig.engine().root().findBelow("Selection"));
}

TEST_F(CatalogTest, AFavouriteStaysOne) {
  tap("Items/0/Item/Tile");
  tap("More/Button");
  const bool isFavorite = bool(rig.findText("Remove Favorite"));
  tap("Rows/0");
  EXPECT_NE(bool(rig.findText("Remove Favorite")), isFavorite);
}

TEST_F(CatalogTest, WhoHasTooLittleIsTold) {
  site.world.user().tokka = 0;
  open("home");
  open("catalog");
  tap("Items/0/Item/Tile");
  tap("Buy/Button");
  EXPECT_TRUE(rig.findText("Not Enough Tokka"));
  EXPECT_EQ(purchases(), 0);
}

TEST_F(CatalogTest, WhatIsOpenedFromTheDetailsLeadsBackToTheCatalog) {
  open("item_details?itemId=10290&itemType=Asset");
  rig.drag({180, 400}, {0, -250}, 1.5);
  tap("Feature.Catalog.Heading.Sellers/Arrow");
  EXPECT_TRUE(rig.findText("softboiled_sven"));
  EXPECT_FALSE(rig.engine().root().findBelow("Facts"));
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Featured"));
  EXPECT_FALSE(rig.engine().root().findBelow("Facts"));
}

TEST_F(CatalogTest, ACopyIsPutOnSaleAndTakenOffAgain) {
  open("item_details?itemId=10290&itemType=Asset");
  tap("More/Button");
  rig.tap(*rig.findText("Sell"));
  rig.advance(1);
  tap("60109/Control");
  rig.focus(rig.find("Price/Input"));
  for (const char* const typed : {"12", "x", "3"}) {
    rig.type(typed);
    rig.step();
  }
  EXPECT_TRUE(rig.findText("86")) << "what is left of 123";
  const Object& sell = rig.find("Buttons/Confirm");
  rig.tap(sell);
  rig.tap(sell);
  rig.advance(1);
  EXPECT_EQ(site.world.copies.at("60109").price, 123);
  EXPECT_FALSE(rig.engine().root().findBelow("Buttons/Confirm"));
  tap("60109/Control");
  tap("Buttons/Confirm");
  EXPECT_EQ(site.world.copies.at("60109").price, 0);
  EXPECT_FALSE(rig.findText("123"));
}

TEST_F(CatalogTest, WhereNobodyCouldSayWhoSellsItATapAsksAgain) {
  rig.fail("GET", "*/assets/10038/resellers*");
  open("item_details?itemId=10038&itemType=Asset");
  rig.advance(40);
  rig.answer("GET", "*/assets/10038/resellers*", 200,
             R"({"data":[{"userAssetId":60001,"price":473,"seller":{"id":1043,"name":"Ada"}}]})");
  tap("Buy/Button");
  EXPECT_FALSE(rig.findText("No Sellers"));
  EXPECT_TRUE(rig.findText("473"));
}

}  // namespace
