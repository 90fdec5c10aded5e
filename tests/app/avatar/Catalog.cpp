#include <gmock/gmock.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"
#include "site/wardrobes.h"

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
  void openCopiesOf(const std::string& id) {  // where the user sells them
    open("item_details?itemId=" + id + "&itemType=Asset");
    tap("More/Button");
    rig.tap(*rig.findText("Sell"));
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

TEST_F(CatalogTest, ARowOfQuickTapsOnAPriceDoesNotBuy) {
  rig.set("screen.viewport", Json::List{568, 320});  // here the question's button comes to lie on the price
  open("item_details?itemId=10020&itemType=Asset");
  rig.advance(2);
  for (int i = 0; i < 6; ++i) {
    rig.tap(Vector2{440, 262});
    rig.advance(0.3);
  }
  EXPECT_EQ(purchases(), 0);
  rig.advance(0.2);
  rig.tap(Vector2{440, 262});
  rig.advance(1);
  EXPECT_EQ(purchases(), 1);
}

TEST_F(CatalogTest, NobodyBuysBeforeTheQuestionCanBeRead) {
  tap("Items/0/Item/Tile");
  rig.tap(rig.find("Buy/Button"));
  rig.advance(0.5);
  tap("Buttons/Confirm");
  EXPECT_EQ(purchases(), 0);
  tap("Buttons/Confirm");
  EXPECT_EQ(purchases(), 1);
}

TEST_F(CatalogTest, ADoubleTapOnCustomizeChangesNothingInTheEditor) {
  const auto worn = site.world.user().avatar.items;
  open("item_details?itemId=10001&itemType=Asset");
  tap("Buy/Button");
  rig.tapTwice(rig.find("Buttons/Confirm"), 0.35);
  rig.advance(8);
  EXPECT_EQ(site.world.user().avatar.items, worn);
}

TEST_F(CatalogTest, TheWordOnTheButtonFitsOnASmallTurnedPhone) {
  rig.set("screen.viewport", Json::List{568, 320});
  open("item_details?itemId=10001&itemType=Asset");
  const ObjectRef word = rig.findText("Customize");
  ASSERT_TRUE(word);
  const Object& button = rig.find("Buy/Button");
  const auto endOf = [](const Object& box) { return box.get(PositionOnScreen).x + box.get(SizeOnScreen).x; };
  EXPECT_LE(endOf(*word), endOf(button));
}

TEST_F(CatalogTest, ADoubleTapOnTheButtonThatHidesTheFigureOpensNoDetails) {
  rig.tapTwice(rig.find("Minimize"), 0.35);
  rig.advance(1);
  EXPECT_FALSE(rig.engine().root().findBelow("Facts"));
}

TEST_F(CatalogTest, WhoHasJustEnoughCanBuyAndWearsItOnlyIfTheyAskForIt) {
  const auto buy = [&](const std::string& id, bool isWornAtOnce) {
    site.world.user().tokka = site.world.items.at(id).price;
    open("home");
    open("catalog");
    open("item_details?itemId=" + id + "&itemType=Asset");
    tap("Buy/Button");
    if (isWornAtOnce) tap("Wear/Box");
    tap("Buttons/Confirm");
    rig.advance(5);
    EXPECT_EQ(site.world.user().tokka, 0);
    return std::ranges::count(site.world.user().avatar.items, id) > 0;
  };
  EXPECT_FALSE(buy("10007", false));
  EXPECT_TRUE(buy("10006", true));
}

TEST_F(CatalogTest, WhoHasALimitedThingCanBuyAnother) {
  site.world.user().tokka = 10'000;
  ASSERT_TRUE(site::owns(site.world.user(), "10042"));
  open("home");
  open("catalog");
  open("item_details?itemId=10042&itemType=Asset");
  EXPECT_FALSE(rig.findText("Customize"));
  tap("Buy/Button");
  tap("Buttons/Confirm");
  EXPECT_EQ(purchases(), 1);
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

TEST_F(CatalogTest, WhoScrollsOnHearsThatNoMoreCame) {
  rig.answer("GET", "*search/items/details*", {httpReply(500, "")});
  Object& column = rig.find("Content/Open/1.0/Column");
  rig.drag(column, {0, -4000});
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Something went wrong. Please try again later."));
  rig.find("Content/Open/1.0/Column");  // with what has come before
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

TEST_F(CatalogTest, AThingOpensAlsoFromTheOneThatItHasRecommended) {
  rig.host().settings.set("UniAppUseVuxelNavigationDevelopment", "true");
  rig.host().screen.viewport.set({375, 1400});
  rig.advance(1);
  tap("Items/0/Item/Tile");
  tap("Header/Handle");
  for (const char* const thing : {"Braids of the Rope...", "Moss, Combed"}) {
    rig.tap(*rig.findText(thing));
    rig.advance(2);
  }
  const auto isBack = [](const Rig::Shown& one) { return one.path.ends_with("Top/Back/Icon"); };
  EXPECT_EQ(std::ranges::count_if(rig.dump(), isBack), 3) << "Each is open, and leads back to the one before";
}

TEST_F(CatalogTest, WhatIsKnownOfAThingIsThereAtOnceAndTheRestHasItsPlace) {
  site.delay = 4;
  tap("Items/0/Item/Tile");
  tap("Header/Handle");
  EXPECT_TRUE(rig.findText("31.8K")) << "The list has told it";
  rig.advance(5);
  rig.drag({180, 450}, {0, -350}, 0.3);
  rig.advance(2);
  tap("Recommended/Items/0");
  EXPECT_TRUE(rig.find("ItemDetails:Asset10080").findBelow("Description"));
}

// The pages in layers, and in the newer navigator. Not every device has a button of its own that leads back.
TEST_F(CatalogTest, FromEachEditorOneComesBackToTheCatalogWhereOneOwnsAThing) {
  ASSERT_TRUE(site::owns(site.world.user(), "10001"));
  for (const auto& [hasNavigator, isRedesigned] :
       {std::pair("false", "false"), {"false", "true"}, {"true", "false"}, {"true", "true"}}) {
    rig.host().settings.set("UniAppUseVuxelNavigationDevelopment", hasNavigator);
    rig.host().settings.set("UniAppEnableAERedesign3", isRedesigned);
    open("home");
    open("catalog");
    open("item_details?itemId=10001&itemType=Asset");
    tap("More/Button");
    rig.tap(*rig.findText("Customize"));
    rig.advance(2);
    EXPECT_FALSE(rig.findText("Featured")) << hasNavigator << isRedesigned;
    EXPECT_FALSE(rig.engine().root().findBelow("Facts"));
    rig.tap({20, 22});  // the arrow in the top bar
    rig.advance(2);
    EXPECT_TRUE(rig.findText("Featured")) << hasNavigator << isRedesigned;
  }
}

TEST_F(CatalogTest, BesideTheDetailsOneTriesOnTheNextThing) {
  for (const char* const hasNavigator : {"false", "true"}) {
    rig.host().settings.set("UniAppUseVuxelNavigationDevelopment", hasNavigator);
    open("home");
    open("catalog");
    tap("Items/0/Item/Tile/Icon");
    tap("Items/1/Item/Tile/Icon");
    EXPECT_FALSE(rig.find("Items/0").findBelow("Selection")) << hasNavigator;
    EXPECT_TRUE(rig.find("Items/1").findBelow("Selection")) << hasNavigator;
  }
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
  (void)rig.hold("GET", "*catalog/items/*/details*", httpReply(500, ""));
  tap("Buy/Button");
  EXPECT_FALSE(rig.find("Buy/Button").findBelow("Text")) << "It shows that the site is asked";
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Not Enough Tokka"));
  EXPECT_EQ(purchases(), 0);
  tap("Buttons/Cancel");
  EXPECT_TRUE(rig.find("Buy/Button").findBelow("Text")) << "It waits no longer";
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

TEST_F(CatalogTest, AScreenThatIsNotFullYetLoadsTheNextSellers) {
  rig.host().screen.viewport.set({375, 1600});
  open("item_details?itemId=10042&itemType=Asset");
  rig.drag({180, 1200}, {0, -700}, 1.5);
  site.delay = 0.5;  // the first page is asked for anew just then
  tap("Feature.Catalog.Heading.Sellers/Arrow");
  rig.advance(4);
  EXPECT_GT(rig.find("Cards").children().size(), 11u);
}

TEST_F(CatalogTest, RefusedDetailsAreAskedForAgainAndWhatIsGoneIsSaidToBe) {
  const std::string known = "*/catalog/items/10082/details*", gone = "*/catalog/items/77/details*";
  rig.answer("GET", known, {httpReply(403, "{}"), httpReply(200, R"({"id":10082,"itemType":"Asset","price":40})")});
  rig.answer("GET", gone, 404, "{}");
  ASSERT_TRUE(rig.findText("Moss, Combed"));
  open("item_details?itemId=10082&itemType=Asset");
  tap("Facts/Retry");
  EXPECT_FALSE(rig.findText("This item is no longer available."));
  EXPECT_TRUE(rig.engine().root().findBelow("Description")) << "The details are there";
  open("item_details?itemId=77&itemType=Asset");
  EXPECT_TRUE(rig.findText("This item is no longer available."));
}

TEST_F(CatalogTest, AListThatFailedIsThereForWhoComesBack) {
  rig.answer("GET", "*category=Accessories*", {httpReply(500, "{}")}, 1);
  rig.tap(*rig.findText("Clothing"));
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Napkin, Tucked In"));
  open("home");
  open("catalog");
  EXPECT_TRUE(rig.findText("Napkin, Tucked In"));
}

TEST_F(CatalogTest, EachOfferIsForACopyOfItsOwn) {
  openCopiesOf("10042");
  for (const char* const price : {"500", "700"}) {
    tap("Count/Control");
    site.delay = 3;
    rig.focus(rig.find("Price/Input"));
    rig.type(price);
    rig.step();
    rig.tap(rig.find("Buttons/Confirm"));
    rig.step();
    rig.tap(rig.find("Buttons/Cancel"));
    rig.step();
  }
  rig.advance(5);
  EXPECT_EQ(site.world.copies.at("60049").price, 500);
  EXPECT_EQ(site.world.copies.at("60050").price, 700);
}

TEST_F(CatalogTest, ACopyIsPutOnSaleAndTakenOffAgain) {
  openCopiesOf("10290");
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
  EXPECT_FALSE(rig.engine().root().findBelow("Confirm"));
  tap("60109/Control");
  site.delay = 4;
  tap("Buttons/Confirm");
  tap("Buttons/Cancel");
  tap("60109/Control");
  EXPECT_FALSE(rig.engine().root().findBelow("Confirm")) << "It is on its way already";
  rig.advance(3);
  EXPECT_EQ(site.world.copies.at("60109").price, 0);
  EXPECT_FALSE(rig.findText("123"));
}

TEST_F(CatalogTest, APriceCanBeMendedAfterATapElsewhere) {
  openCopiesOf("10290");
  tap("60109/Control");
  tap("Price/Input");
  rig.type("120");
  rig.step();
  tap("Head");
  tap("Price/Input");
  EXPECT_EQ(rig.find("Price/Input").get(Text), "120");
}

TEST_F(CatalogTest, ACopyWhoseNumberNobodyTellsCanBeSoldToo) {
  site.world.copies.at("60109").serial = 0;
  openCopiesOf("10290");
  tap("Count/Control");
  EXPECT_TRUE(rig.findText("Sell Item"));
}

TEST_F(CatalogTest, OnATurnedPhoneThePriceAndItsButtonsStandAboveTheKeyboard) {
  openCopiesOf("10290");
  tap("60109/Control");
  rig.host().screen.viewport.set({568, 320});
  rig.advance(1);
  rig.focus(rig.find("Price/Input"));
  rig.host().keyboard.height.set(152);
  rig.host().keyboard.visible.set(true);
  rig.advance(1);
  for (const char* const path : {"Price/Input", "Buttons/Confirm"}) {
    const Object& object = rig.find(path);
    EXPECT_GE(object.get(PositionOnScreen).y, 0) << path;
    EXPECT_LE(object.get(PositionOnScreen).y + object.get(SizeOnScreen).y, 168) << path;
  }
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

TEST_F(CatalogTest, WhatIsOnSaleAgainCanBeBoughtAtTheNextVisit) {
  int& price = site.world.items.at("10007").price;
  price = -1;
  open("item_details?itemId=10007&itemType=Asset");
  tap("Buy/Button");
  EXPECT_TRUE(rig.findText("Not for Sale"));
  price = 140;
  rig.back();
  rig.advance(1);
  open("item_details?itemId=10007&itemType=Asset");
  EXPECT_TRUE(rig.findText("140"));
}

}  // namespace
