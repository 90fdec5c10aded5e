#include "common/program/Surroundings.h"
#include "packages/gamepad/Section.h"
#include "shell/packages/PackageTile.h"
#include "tests/shell/ShellFixture.h"

namespace {

class AvatarPaneTest : public ShellTest {
 protected:
  AvatarPaneTest() {
    site.world.people.at("1001").tokka = 900;
    start();
  }
  void enter() {
    press({KeyCode::ButtonA, KeyCode::ButtonB, KeyCode::DPadRight, KeyCode::DPadDown});
    rig.advance(2);
  }
  bool hasSelected(const char* id) {  // the tile of a package
    for (const Object* box = rig.engine().selection().get().get(); box; box = box->parent())
      if (box->get(Name) == id) return true;
    return false;
  }
  std::string firstWorn() const { return site.world.people.at("1001").avatar.items.front(); }
};

constexpr const char *FIRST = "10341", *SECOND = "10377", *FOR_SALE = "10347";

TEST_F(AvatarPaneTest, SellsAndWearsWhatIsBought) {
  enter();
  EXPECT_TRUE(hasSelected(FIRST));
  press({KeyCode::DPadDown});
  EXPECT_TRUE(hasSelected(FOR_SALE));
  press({KeyCode::ButtonA});
  EXPECT_TRUE(shows("Buy"));
  press({KeyCode::ButtonA});
  EXPECT_TRUE(shows("Are you sure you want to buy The Night Gardener?"));
  press({KeyCode::ButtonB});  // and it is there as before
  EXPECT_TRUE(shows("Buy"));
  press({KeyCode::ButtonB});
  EXPECT_TRUE(hasSelected(FOR_SALE));
  press({KeyCode::ButtonA, KeyCode::ButtonA});
  site.delay = 0.3;
  rig.pad(KeyCode::ButtonA);  // twice, in a hurry
  press({KeyCode::ButtonA});
  rig.advance(3);
  EXPECT_EQ(site.world.people.at("1001").tokka, 550);
  EXPECT_EQ(firstWorn(), "10348");
  EXPECT_TRUE(hasSelected(FOR_SALE));  // it lies among their own now, as the first
  press({KeyCode::DPadRight});
  EXPECT_TRUE(hasSelected(FIRST));
  press({KeyCode::ButtonX});
  EXPECT_EQ(firstWorn(), "10055");
}

TEST_F(AvatarPaneTest, ShowsTheirOwnOutfitsWhileTheCatalogIsOutOfOrder) {
  rig.answer("GET", "*exclusive-items*", {httpReply(500, "")}, 8);
  enter();
  press({KeyCode::ButtonX, KeyCode::DPadRight});
  EXPECT_EQ(firstWorn(), "10055");
  EXPECT_TRUE(hasSelected(SECOND));
  EXPECT_FALSE(shows("Catalog"));
  const auto place = [this] { return rig.engine().selection().get()->get(PositionOnScreen); };
  const Vector2 before = place();
  rig.advance(60);
  EXPECT_TRUE(shows("Catalog"));
  EXPECT_TRUE(hasSelected(SECOND));
  EXPECT_EQ(place(), before);
}

TEST_F(AvatarPaneTest, KeepsWhatWasBoughtWhileTheCatalogWasSilent) {
  const auto release = rig.hold("GET", "*exclusive-items*", httpReply(200, R"({"data": [{"id": 10371}]})"));
  enter();
  rig.advance(2);
  console.fire("consumed", {Json(3), Json::parse(R"([{"Type":"Avatar","Kivora_AssetId":"10371"}])")});
  release();
  rig.advance(1);
  EXPECT_NO_THROW(rig.find("Own/10371"));
}

TEST_F(AvatarPaneTest, SellsThoughNobodyTellsTheirTotalBalance) {
  (void)rig.hold("GET", "*currency/balance*", httpReply(500, ""));
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA});
  rig.advance(2);
  EXPECT_TRUE(shows("Buy"));
}

TEST_F(AvatarPaneTest, AsksInTheirLanguageAboutAnOutfitWithoutAName) {
  rig.host().locale.current.set("de-de");
  site.world.items.at(FOR_SALE).name.clear();
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("Möchtest du Unbekannt kaufen?"));
}

TEST_F(AvatarPaneTest, SellsNothingToWhoeverPressesTwiceInAHurry) {
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA});
  press(KeyCode::ButtonA, 0.15);
  press(KeyCode::ButtonA, 3);
  EXPECT_TRUE(shows("Are you sure you want to buy The Night Gardener?"));
  press({KeyCode::ButtonA});
  EXPECT_EQ(site.world.people.at("1001").tokka, 550);
}

TEST_F(AvatarPaneTest, SellsNothingToWhoeverPressesAgainAndAgain) {
  enter();
  press({KeyCode::DPadDown});
  for (const double pause : {0.34, 0.25, 0.25, 0.25, 0.34, 0.34, 0.45, 0.45, 0.6}) press(KeyCode::ButtonA, pause);
  EXPECT_TRUE(shows("Are you sure you want to buy The Night Gardener?"));
  EXPECT_EQ(site.world.people.at("1001").tokka, 900);
  press({KeyCode::ButtonA});
  EXPECT_EQ(site.world.people.at("1001").tokka, 550);
}

TEST_F(AvatarPaneTest, SellsNothingToWhoeverClicksAgainAndAgain) {
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA});
  const Vector2 button = rig.findText("Buy")->get(PositionOnScreen);
  for (int click = 0; click < 3; ++click) {
    rig.click(button);
    rig.advance(0.43);  // no longer a row of quick taps
  }
  EXPECT_TRUE(shows("Are you sure you want to buy The Night Gardener?"));
}

TEST_F(AvatarPaneTest, TakesThePriceThatWasConfirmed) {
  enter();
  const auto renew = [this] {
    site.world.items.at(FOR_SALE).price += 50;
    rig.advance(1800, 1);
  };
  renew();
  press({KeyCode::DPadDown, KeyCode::ButtonA});
  EXPECT_TRUE(shows("400"));
  press({KeyCode::ButtonA});
  renew();
  press({KeyCode::ButtonA});
  EXPECT_TRUE(shows("Unable to Purchase"));
  EXPECT_EQ(site.world.people.at("1001").tokka, 900);
  press({KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("450"));
  press({KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_EQ(site.world.people.at("1001").tokka, 450);
}

TEST_F(AvatarPaneTest, AsksTheNewPriceAfterARefusal) {
  enter();
  site.world.items.at(FOR_SALE).price += 50;
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("Unable to Purchase"));
  press({KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("400"));
}

TEST_F(AvatarPaneTest, OffersNoMoreWhatNobodySellsAnyMore) {
  enter();
  site.world.items.at(FOR_SALE).price = -1;
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("Unable to Purchase"));
  press({KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_FALSE(shows("The Night Gardener"));
}

TEST_F(AvatarPaneTest, LeavesTheOthersInTheirPlacesWhenOneIsOpened) {
  enter();
  site.world.people.at("1001").items.emplace_back("10371");  // bought on another device
  rig.advance(1800, 1);
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonB, KeyCode::DPadRight});
  EXPECT_TRUE(hasSelected("10371"));
  press({KeyCode::ButtonA});
  EXPECT_TRUE(shows("You bought this for 500 Tokka"));
  press({KeyCode::ButtonA, KeyCode::DPadLeft});
  EXPECT_TRUE(hasSelected(SECOND)) << "it lies among their own now";
}

TEST_F(AvatarPaneTest, WearsWhatWasMeantWhenTheButtonWentDown) {
  enter();
  const std::string before = firstWorn();
  rig.pad(KeyCode::ButtonX, true, 1);
  press({KeyCode::DPadRight});
  rig.pad(KeyCode::ButtonX, false, 1);
  rig.advance(1);
  EXPECT_EQ(firstWorn(), before);
  press({KeyCode::ButtonX});
  EXPECT_EQ(firstWorn(), "10378");
}

TEST_F(AvatarPaneTest, WearsTheLastWish) {
  enter();
  site.delay = 4;
  press({KeyCode::ButtonX, KeyCode::DPadRight, KeyCode::ButtonX, KeyCode::DPadLeft, KeyCode::ButtonX});
  rig.advance(30);
  EXPECT_EQ(firstWorn(), "10055");
}

TEST_F(AvatarPaneTest, BeginsAtTheFirstTileUnlessOnlyAPanelWasThere) {
  enter();
  press({KeyCode::DPadRight, KeyCode::ButtonA, KeyCode::ButtonB});
  EXPECT_TRUE(hasSelected(SECOND));
  press({KeyCode::ButtonB, KeyCode::DPadDown});
  EXPECT_TRUE(hasSelected(SECOND));
  press({KeyCode::ButtonB, KeyCode::DPadRight, KeyCode::DPadLeft, KeyCode::DPadDown});
  EXPECT_TRUE(hasSelected(FIRST));
}

TEST_F(AvatarPaneTest, TellsWhatFailed) {
  enter();
  rig.answer("POST", "*set-wearing-assets", 500, "");
  rig.answer("POST", "*API/Item.ashx*", 200, R"({"TransactionVerb":""})");
  const std::string before = firstWorn();
  press({KeyCode::ButtonX});
  EXPECT_TRUE(shows("Unable to Wear Item"));
  press({KeyCode::ButtonA, KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA, KeyCode::ButtonA});
  rig.advance(2);
  EXPECT_TRUE(shows("Unable to Purchase"));
  press({KeyCode::ButtonA});
  EXPECT_TRUE(hasSelected(FOR_SALE));
  EXPECT_EQ(firstWorn(), before);
}

TEST_F(AvatarPaneTest, SellsNothingWhileNobodyKnowsWhatTheyHave) {
  rig.answer("GET", "*platform-currency-budget*", 503, "");
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("Unable to Purchase"));
  rig.answer("GET", "*platform-currency-budget*", 200, R"({"Tokka":900})");
  press({KeyCode::ButtonA, KeyCode::ButtonA});
  EXPECT_TRUE(shows("Are you sure you want to buy The Night Gardener?"));
}

TEST_F(AvatarPaneTest, AsksWhatIsLeftUntilItIsKnown) {
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA});
  rig.answer("GET", "*platform-currency-budget*", {httpReply(500, "")}, 1);
  press({KeyCode::ButtonA});
  rig.advance(3);
  rig.answer("GET", "*platform-currency-budget*", 500, "");
  press({KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::ButtonR1, KeyCode::ButtonR1});
  EXPECT_TRUE(shows("550"));
}

TEST_F(AvatarPaneTest, LetsPeopleGoWhileTheSiteIsSilent) {
  enter();
  site.delay = 20;
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonB, KeyCode::DPadRight});
  EXPECT_TRUE(hasSelected("10371"));  // the next one
  rig.advance(40);
  EXPECT_FALSE(shows("Buy"));
}

TEST_F(AvatarPaneTest, LetsNobodyWaitForALostAnswer) {
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA});
  site.delay = 20;
  press({KeyCode::ButtonA});
  EXPECT_TRUE(shows("Purchasing..."));
  rig.advance(15);
  EXPECT_FALSE(shows("Purchasing..."));
  EXPECT_TRUE(hasSelected(FOR_SALE));
  site.delay = 0;
  press({KeyCode::DPadUp, KeyCode::ButtonX});
  rig.advance(30);
  EXPECT_EQ(site.world.people.at("1001").tokka, 550);
  EXPECT_EQ(firstWorn(), "10055");  // the last wish
  EXPECT_TRUE(hasSelected(FIRST));
}

TEST_F(AvatarPaneTest, OpensAPackageAtOnceThoughTheSiteIsSlow) {
  enter();
  press({KeyCode::DPadDown});
  int sounds = 0;
  const Connection hearing = rig.host().sounds.played.connect(
      [&](const auto& playing) { sounds += playing->sound.address.find("OverlayOpen") == std::string::npos ? 0 : 1; });
  site.delay = 3;
  press({KeyCode::ButtonA});
  const auto isOpen = [&] {
    return std::ranges::any_of(rig.dump(), [](const Rig::Shown& shown) {
      return shown.rect.size().x > 600 && shown.image.find("assetId=10347") != std::string::npos;
    });
  };
  EXPECT_TRUE(isOpen());
  EXPECT_FALSE(shows("Buy"));
  while (!shows("Buy")) {
    rig.step();
    ASSERT_TRUE(isOpen()) << "it must not flicker";
  }
  EXPECT_EQ(sounds, 1);
}

TEST_F(AvatarPaneTest, SellsNoTokkaForWhatIsPaid) {
  site.world.people.at("1001").tokka = 350;
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA});
  site.delay = 20;
  press({KeyCode::ButtonA});
  site.delay = 0;
  rig.answer("GET", "*inventory/list-json*", {httpReply(500, "")}, 4);
  rig.advance(15);
  EXPECT_FALSE(shows("Purchasing..."));
  press({KeyCode::ButtonA});  // nobody knows yet whose it is
  EXPECT_TRUE(shows("Purchasing..."));
  rig.advance(15);
  EXPECT_EQ(firstWorn(), "10348");

  site.world.people.at("1001").items.emplace_back("10371");  // bought on another device
  press({KeyCode::DPadDown, KeyCode::ButtonA});
  EXPECT_TRUE(shows("You bought this for 500 Tokka"));
}

TEST_F(AvatarPaneTest, SellsAtOnceWhatTheNewTokkaIsEnoughFor) {
  site.world.people.at("1001").tokka = 300;
  enter();
  press({KeyCode::DPadDown, KeyCode::ButtonA});
  EXPECT_TRUE(shows("Get Tokka"));
  site.world.people.at("1001").tokka = 700;
  console.fire("consumed", {Json(3), Json::parse(R"([{"Type":"Tokka","Kivora_AssetId":""}])")});
  rig.advance(2);
  EXPECT_TRUE(shows("Buy"));
}

TEST_F(AvatarPaneTest, OffersNothingWhileNobodyKnowsWhatIsTheirs) {
  rig.answer("GET", "*inventory/list-json*", 500, "");
  enter();
  rig.advance(20);
  EXPECT_EQ(selected(), "We could not connect to Kivora. Please check your connection and try again.");
  rig.answer("GET", "*inventory/list-json*", 200, R"({"IsValid":true,"Data":{"Items":[]}})");
  press({KeyCode::ButtonA});
  EXPECT_TRUE(shows("Catalog"));
}

TEST_F(AvatarPaneTest, LeavesNothingToTheNextUser) {
  enter();
  site.delay = 2;
  press({KeyCode::DPadDown, KeyCode::ButtonA, KeyCode::ButtonA, KeyCode::ButtonA});
  console.fire("signedOut", {Json(6)});
  rig.advance(5);
  EXPECT_TRUE(shows(" to Start"));
  EXPECT_FALSE(shows("Purchasing..."));
  EXPECT_FALSE(shows("OK"));
}

TEST(PackageTile, TellsOfSalesAndHasAName) {
  Rig rig({.viewport = {400, 400}, .settings = {{"XboxSaleAvatarPackageIds", "1; abc; 10347 "}}});
  Surroundings around;
  for (const char* const id : {"10347", "10371"}) {
    around.show(vuxel::make<gamepad::Section>(
        {.children = {{id, vuxel::make<shell::PackageTile>({.package = share(shell::Package{.id = AssetId(id)})})}}}));
    rig.advance(0.5);
    EXPECT_EQ(static_cast<bool>(rig.findText("SALE!")), id == AssetId("10347")) << id;
    EXPECT_TRUE(rig.findText("Unknown"));
  }
}

}  // namespace
