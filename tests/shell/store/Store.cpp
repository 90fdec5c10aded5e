#include "shell/store/offers.h"
#include "tests/shell/ShellFixture.h"

namespace {

TEST(Offers, AreRatedByWhatMoneyBuys) {
  const std::vector<shell::TokkaOffer> offers = shell::offersOf(shell::sampleProducts());
  std::vector<double> amounts;
  std::vector<int> more;
  for (const shell::TokkaOffer& offer : offers) {
    amounts.push_back(offer.amount);
    more.push_back(offer.percentMore);
  }
  EXPECT_EQ(amounts, (std::vector<double>{400, 10000, 12500, 22500, 32500, 50000}));
  EXPECT_EQ(more, (std::vector<int>{0, 24, 19, 40, 76, 55}));
  EXPECT_EQ(shell::offersOf({{"a", "100 Tokka", "1,99"}, {"b", "100 Tokka", "1.98"}}).front().percentMore, 100);
  EXPECT_EQ(shell::offersOf({{"a", "Tokka", "0"}}).front().percentMore, 0);
}

class StoreTest : public ShellTest {
 protected:
  void open() {
    signIn();
    press(KeyCode::ButtonB);  // to the tabs
    for (int tab = 0; tab < 4; ++tab) press(KeyCode::ButtonR1);
    press(KeyCode::DPadDown);
  }
};

TEST_F(StoreTest, SellsTokka) {
  open();
  EXPECT_EQ(selected(), "400");
  press(KeyCode::DPadRight);
  press(KeyCode::ButtonA);
  EXPECT_TRUE(shows("Confirm Purchase"));
  press(KeyCode::ButtonB);
  EXPECT_EQ(timesAsked("buy"), 0);
  EXPECT_EQ(selected(), "800");
  const int before = site.world.people.at("1001").tokka;
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA, 10);  // the console credits late
  EXPECT_EQ(timesAsked("buy tokka-800"), 1);
  EXPECT_EQ(site.world.people.at("1001").tokka, before + 800);
  bool isShown = false;
  for (const Rig::Shown& shown : rig.dump()) {
    std::string digits = shown.text;
    std::erase(digits, ',');
    isShown |= digits == std::to_string(before + 800);
  }
  EXPECT_TRUE(isShown);
  EXPECT_EQ(selected(), "800");
}

TEST_F(StoreTest, ABalanceThatNobodyTellsIsNotAwaitedForever) {
  rig.answer("GET", "*platform-currency-budget*", 500, "");
  open();
  rig.advance(2);
  EXPECT_TRUE(shows("-"));
  EXPECT_ANY_THROW(rig.find("Balance/Spinner"));
}

TEST_F(StoreTest, ABalanceThatWasKnownStaysWhenItCannotBeAskedFor) {
  open();
  EXPECT_TRUE(shows("310"));
  rig.answer("GET", "*platform-currency-budget*", 500, "");
  press({KeyCode::ButtonB, KeyCode::ButtonL1, KeyCode::ButtonR1});
  EXPECT_TRUE(shows("310"));
}

TEST_F(StoreTest, WhatWasCreditedIsNotTakenBackByAnOlderReply) {
  open();
  press({KeyCode::ButtonB, KeyCode::ButtonL1});
  site.delay = 3;
  press({KeyCode::ButtonR1});
  site.delay = 0;
  site.world.people.at("1001").tokka += 400;
  console.fire("consumed", {Json(3), Json::parse(R"([{"Type":"Tokka","Kivora_AssetId":""}])")});
  rig.advance(1);
  EXPECT_TRUE(shows("710"));
  rig.advance(2);
  EXPECT_TRUE(shows("710"));
}

TEST_F(StoreTest, WhatWasCreditedIsSeenAsSoonAsBothBalancesTellIt) {
  open();
  const auto release = rig.hold("GET", "*currency/balance", httpReply(200, R"({"tokka": 710})"));
  site.world.people.at("1001").tokka += 400;
  console.fire("consumed", {Json(3), Json::parse(R"([{"Type":"Tokka","Kivora_AssetId":""}])")});
  rig.advance(3.5);
  EXPECT_NO_THROW(rig.find("Balance/Spinner"));
  release();
  rig.advance(0.5);
  EXPECT_ANY_THROW(rig.find("Balance/Spinner"));
}

TEST_F(StoreTest, OneBalanceNeedsNoWords) {
  rig.answer("GET", "*currency/balance", 200, R"({"tokka": 310})");
  open();
  rig.tap(*rig.findText("Tokka Balance:"));
  rig.advance(1);
  EXPECT_FALSE(shows("Total Balance:"));
}

TEST_F(StoreTest, TriesAgainWhenThereIsNothing) {
  console.answers["catalogue"] = Json();
  open();
  rig.advance(40);
  EXPECT_TRUE(shows("The Tokka store is not available right now. Please try again later."));
  console.answers.clear();
  press(KeyCode::ButtonL1);
  press(KeyCode::ButtonL1);
  press(KeyCode::ButtonR1);
  EXPECT_TRUE(shows("400"));
}

TEST_F(StoreTest, APurchaseThatIsGivenUpBringsNothingToWaitFor) {
  console.answers["buy"] = 1;
  open();
  press(KeyCode::ButtonA);
  press(KeyCode::ButtonA, 2);
  EXPECT_EQ(timesAsked("buy"), 1);
  EXPECT_ANY_THROW(rig.find("Balance/Spinner"));
}

}  // namespace
