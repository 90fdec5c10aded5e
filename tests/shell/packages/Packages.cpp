#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Rig.h"
#include "shell/account/SessionSignals.h"
#include "shell/packages/actions.h"
#include "shell/packages/slices.h"
#include "shell/packages/thunks.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char *OWNED = "10377", *OFFERED = "10347", *GIFT = "10341";

class PackagesTest : public testing::Test {
 protected:
  void signIn() {
    site.world.userId = "1001";
    around.session.begin("1001");
    WhileSignedIn::startAll(Program::Shell, around.session);
  }
  shell::Packages packages() const { return around.store.state()[shell::slices::Packages]; }
  AssetId worn() const { return shell::wornPackage(around.store.state()); }
  std::vector<AssetId> wearing() const {
    const auto& items = site.world.people.at("1001").avatar.items;
    return {items.begin(), items.end()};
  }
  template <class T>
  bool succeeds(const Promise<T>& work) {
    std::optional<bool> result;
    work.outcome().andThen([&](const auto& outcome) { result = outcome.isSuccess(); });
    for (int i = 0; i < 20 && !result; ++i) rig.advance(0.5);
    return result.value();
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  site::StandInConsole console{site, rig.host().console};
  Surroundings around;
};

TEST_F(PackagesTest, AreWhatIsSoldAndWhatElseTheyOwn) {
  for (const bool isNewer : {true, false}) {
    rig.host().settings.set("XboxUseNewBundleEndpoints", isNewer ? "true" : "false");
    around.store.reset({});
    ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
    const auto shelf = packages().shown;
    ASSERT_TRUE(shelf);
    EXPECT_EQ(shelf->packages.size(), 8U);
    EXPECT_TRUE(shelf->find(GIFT));  // it is not for sale
    const auto package = shelf->find(OFFERED);
    EXPECT_EQ(package->name, "The Night Gardener");
    EXPECT_EQ(package->price, 350);
    EXPECT_THAT(package->parts, ElementsAre("10348", "10349", "10350", "10351", "10352", "10465", "10466", "10477"));
    EXPECT_THAT(package->description, testing::StartsWith("Waters the moon flowers"));
    EXPECT_TRUE(shelf->owned.contains(OWNED));
    EXPECT_FALSE(shelf->owned.contains(OFFERED));
    EXPECT_EQ(worn(), "");
    rig.advance(2);
    EXPECT_THAT(packages().picture, testing::HasSubstr("Avatar.ashx?userId=1001"));
  }
}

TEST_F(PackagesTest, AreTheirsHoweverManyTheyOwn) {
  std::vector<std::string>& items = site.world.people.at("1001").items;
  for (int i = 0; i < 100; ++i) {
    const std::string id = std::to_string(70000 + i);
    site.world.items[id] = site.world.items.at(GIFT);
    site.world.items[id].id = id;
    items.insert(items.begin(), id);
  }
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  EXPECT_TRUE(packages().shown->owned.contains("70099"));
  EXPECT_TRUE(packages().shown->owned.contains(OWNED)) << "else they are asked to buy it again";
}

TEST_F(PackagesTest, AreAllHereOnceAPageBringsNothingNew) {
  rig.answer("GET", "*users/inventory/list-json*", 200,
             R"({"IsValid":true,"Data":{"Items":[{"Item":{"AssetId":10341}}],"nextPageCursor":"1"}})");
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  EXPECT_EQ(packages().shown->packages.size(), 8U);
}

TEST_F(PackagesTest, DoNotWaitForTheirParts) {
  const auto release = rig.hold("GET", "*packages/10341/assets*", httpReply(200, R"({"assetIds":[7,5]})"));
  signIn();
  rig.advance(5);
  ASSERT_TRUE(packages().shown);
  const auto gift = [this] { return packages().shown->find(GIFT); };
  EXPECT_THAT(gift()->parts, IsEmpty());
  release();
  rig.advance(0.5);
  EXPECT_THAT(gift()->parts, ElementsAre("5", "7"));
  EXPECT_NE(gift()->description, "");
}

TEST_F(PackagesTest, AreWornAsAWhole) {
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  rig.advance(2);
  const std::string before = packages().picture;
  EXPECT_TRUE(succeeds(shell::thunks::WearPackage(around.session, OWNED)));
  EXPECT_EQ(worn(), AssetId(OWNED));
  EXPECT_TRUE(packages().isBeingDrawn);
  EXPECT_THAT(wearing(), ElementsAre("10378", "10379", "10380", "10381", "10382", "10475", "10482"));
  rig.advance(3);
  EXPECT_NE(packages().picture, before);

  // Two at once go one after the other; the later one stays.
  const auto first = shell::thunks::WearPackage(around.session, GIFT);
  EXPECT_TRUE(succeeds(shell::thunks::WearPackage(around.session, OWNED)));
  EXPECT_TRUE(succeeds(first));
  EXPECT_EQ(worn(), AssetId(OWNED));
  EXPECT_EQ(wearing().front(), "10378");

  site.world.people.at("1001").avatar.items.push_back("10002");  // in the editor
  EXPECT_TRUE(succeeds(shell::thunks::FetchOwnLook(around.session)));
  rig.advance(1);
  EXPECT_EQ(worn(), "");
}

TEST_F(PackagesTest, WithoutKnownPartsAreNotWorn) {
  rig.answer("GET", "*v1/packages/10377/assets", {httpReply(500, "")}, 4);
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  const auto before = wearing();
  EXPECT_FALSE(succeeds(shell::thunks::WearPackage(around.session, OWNED)));
  EXPECT_EQ(wearing(), before);

  site.delay = 0.2;
  const auto first = shell::thunks::WearPackage(around.session, OWNED);  // now they can be had, but late
  EXPECT_TRUE(succeeds(shell::thunks::WearPackage(around.session, GIFT)));
  EXPECT_TRUE(succeeds(first));
  EXPECT_EQ(wearing().front(), "10055");
  EXPECT_TRUE(succeeds(shell::thunks::WearPackage(around.session, OWNED)));
  EXPECT_EQ(wearing().front(), "10378");
  EXPECT_EQ(worn(), AssetId(OWNED));
}

TEST_F(PackagesTest, AreTickedThoughOnlyTheNewestListTellsTheirParts) {
  rig.answer("GET", "*v1/packages/10377/assets", {httpReply(500, "")}, 2);
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  ASSERT_TRUE(succeeds(shell::thunks::FetchPackages(around.session)));
  EXPECT_TRUE(succeeds(shell::thunks::WearPackage(around.session, OWNED)));
  EXPECT_EQ(worn(), AssetId(OWNED));
}

TEST_F(PackagesTest, AreWornThoughALaterOneIsRefusedMeanwhile) {
  rig.answer("GET", "*v1/packages/10377/assets", {httpReply(500, "")}, 2);
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  const auto release = rig.hold("GET", "*v1/packages/10377/assets", httpReply(200, R"({"assetIds":[10378]})"));
  rig.answer("POST", "*set-wearing-assets", {httpReply(400, "{}")}, 1);
  (void)shell::thunks::WearPackage(around.session, OWNED);
  EXPECT_FALSE(succeeds(shell::thunks::WearPackage(around.session, GIFT)));
  release();
  rig.advance(1);
  EXPECT_THAT(wearing(), ElementsAre("10378"));
}

TEST_F(PackagesTest, StayThoughTheNewestListLacksWhatIsBought) {
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  rig.answer("GET", "*exclusive-items/xbox/bundles", 200, R"({"data":[]})");
  ASSERT_TRUE(succeeds(shell::thunks::FetchPackages(around.session)));
  around.store.dispatch(shell::actions::SetPackageOwned{OFFERED});
  around.store.dispatch(shell::actions::ShowLatestPackages{});
  EXPECT_TRUE(packages().shown->find(OFFERED));
}

TEST_F(PackagesTest, AreWornAtOnceThoughNobodyKnowsWhatTheyCost) {
  rig.answer("GET", "*v1/bundles/*/details", 500, "");
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  (void)shell::thunks::WearPackage(around.session, OWNED);
  rig.advance(0.5);
  EXPECT_EQ(wearing().front(), "10378");
}

TEST_F(PackagesTest, CanBeBoughtThoughTheyWereNotWhollyKnown) {
  rig.answer("GET", "*v1/bundles/10347/details", {httpReply(500, "")}, 2);
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  site.world.people.at("1001").tokka = 350;
  EXPECT_TRUE(succeeds(shell::thunks::BuyPackage(around.session, OFFERED, 350)));
}

TEST_F(PackagesTest, AreBoughtByEitherService) {
  std::vector<AssetId> bought;
  const Connection hearing = shell::sessionSignals().bought.connect([&](const AssetId& id) { bought.push_back(id); });
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  site.world.people.at("1001").tokka = 900;
  rig.host().settings.set("RemoveItemASHX", "true");
  EXPECT_TRUE(succeeds(shell::thunks::BuyPackage(around.session, OFFERED, 350)));
  rig.host().settings.set("RemoveItemASHX", "false");
  EXPECT_TRUE(succeeds(shell::thunks::BuyPackage(around.session, "10371", 500)));
  EXPECT_FALSE(succeeds(shell::thunks::BuyPackage(around.session, "10383", 700)));  // too dear by now
  EXPECT_THAT(bought, ElementsAre(OFFERED, "10371"));
  EXPECT_TRUE(packages().shown->owned.contains(OFFERED));
  EXPECT_TRUE(packages().latest->owned.contains("10371"));
}

TEST_F(PackagesTest, ArePaidForThoughTheAnswerIsLostAndTheSiteIsSlow) {
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  rig.answer("POST", "*API/Item.ashx*", 504, "");
  const auto buying = shell::thunks::BuyPackage(around.session, OFFERED, 350);
  rig.advance(3);
  site.world.people.at("1001").items.push_back(OFFERED);
  EXPECT_TRUE(succeeds(buying));
  EXPECT_TRUE(packages().shown->owned.contains(OFFERED));
}

TEST_F(PackagesTest, AreRenewedAfterANightsStandby) {
  signIn();
  rig.advance(1);
  const auto asked = [this] {
    return std::ranges::count_if(rig.requests(),
                                 [](const auto& one) { return one.url.find("exclusive-items") != std::string::npos; });
  };
  const auto wake = [this] {
    rig.fire("app.resumed");
    rig.advance(1);
  };
  const auto before = asked();
  wake();
  EXPECT_EQ(asked(), before) << "it was a short nap";
  rig.setWallTime(engine::wallTime() + 8.0 * 3600);
  wake();
  EXPECT_EQ(asked(), before + 1);
  rig.advance(1800, 1);
  EXPECT_EQ(asked(), before + 2) << "and goes on as ever";
}

TEST_F(PackagesTest, OfALaterListWaitUntilThePersonComesBack) {
  ASSERT_TRUE((signIn(), succeeds(shell::thunks::FetchPackages(around.session))));
  site.world.people.at("1001").items.push_back(OFFERED);
  ASSERT_TRUE(succeeds(shell::thunks::FetchPackages(around.session)));
  EXPECT_FALSE(packages().shown->owned.contains(OFFERED));
  around.store.dispatch(shell::actions::ShowLatestPackages{});
  EXPECT_TRUE(packages().shown->owned.contains(OFFERED));

  // What they do meanwhile is newer than a list on its way.
  site.delay = 0.5;
  const auto fetching = shell::thunks::FetchPackages(around.session);
  rig.advance(0.1);
  console.fire("consumed", {Json(3), Json::parse(R"([{"Type":"Avatar","Kivora_AssetId":"10371"}])")});
  EXPECT_TRUE(succeeds(fetching));
  EXPECT_TRUE(packages().shown->owned.contains("10371"));
}

}  // namespace
