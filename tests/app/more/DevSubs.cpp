#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/more/DevSubList.h"
#include "engine/Rig.h"
#include "site/Site.h"
#include "tests/widgets/Stage.h"

namespace {

class DevSubsTest : public testing::Test {
 protected:
  DevSubsTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
    tap(rig.find("Tabs/More"));
  }
  void SetUp() override { tap(rig.find("DevSubs/Row")); }
  void tap(const Object& object) {
    rig.tap(object);
    rig.advance(1);
  }
  void tap(const char* shown) { tap(*rig.findText(shown)); }
  std::string renewal() {  // what the list says of it
    for (const Rig::Shown& each : rig.dump()) {
      if (each.path.ends_with("91001/Facts/Date")) return each.text.substr(0, each.text.find(' '));
    }
    return "";
  }
  void cancelAlmanac() {
    tap("Lighthouse Keepers");
    tap(rig.find("91001/More"));
    tap("Cancel Subscription");
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(DevSubsTest, ASubscriptionIsCancelledOnlyAfterAQuestionAndCanBeRenewed) {
  cancelAlmanac();
  tap("Back");
  EXPECT_EQ(renewal(), "Renews");
  tap(rig.find("91001/More"));
  tap("Cancel Subscription");
  tap("Confirm");
  EXPECT_EQ(renewal(), "Expires");
  tap(rig.find("91001/More"));
  tap("Renew Subscription");
  EXPECT_EQ(renewal(), "Renews");
}

TEST_F(DevSubsTest, GamesStandInTheOrderOfTheirOldestSubscription) {
  std::vector<std::string> games;
  for (const Rig::Shown& each : rig.dump()) {
    if (each.path.ends_with("/Texts/Name")) games.push_back(each.text);
  }
  EXPECT_THAT(games, testing::ElementsAre("Lighthouse Keepers", "The Piano at Platform Six"));
}

TEST_F(DevSubsTest, ACancellationThatDoesNotReachTheSiteIsTakenBack) {
  rig.fail("PATCH", "https://apis.*");
  cancelAlmanac();
  tap("Confirm");
  rig.advance(3);
  EXPECT_EQ(renewal(), "Renews");
}

TEST_F(DevSubsTest, ALogOutWaitsForACancellation) {
  rig.answer("PATCH", "https://apis.*", {httpReply(503, "")}, 1);
  cancelAlmanac();
  tap("Confirm");
  for (int i = 0; i < 2; ++i) {  // the host may say it twice
    rig.host().memory.set("NativeShellEvent", "NETWORK_ERROR_401");
    rig.advance(0.1);
  }
  rig.advance(4);
  const auto sent = std::ranges::count(rig.requests(), "PATCH", &engine::WebRequest::method);
  EXPECT_EQ(sent, 2);
}

class DevSubsAnswers : public DevSubsTest {
  void SetUp() override {}

 protected:
  void answer(int status, const char* body) {
    rig.answer("GET", "*developer-subscriptions*", {httpReply(status, body)},
               2);  // those that run, and those that ended
    DevSubsTest::SetUp();
  }
};

TEST_F(DevSubsAnswers, AFailureIsNoEmptyList) {
  answer(400, "{}");
  EXPECT_FALSE(rig.findText("No results found."));
  tap(rig.find("Content/Retry"));
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));
}

TEST_F(DevSubsAnswers, WhoHasNoneIsToldSoAndSeesANewOneAtTheNextVisit) {
  answer(200, R"({"data":[]})");
  EXPECT_TRUE(rig.findText("No results found."));
  rig.back();
  rig.advance(1);
  DevSubsTest::SetUp();
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));
}

TEST(DevSubList, WhatEndsStandsFirstAndWhatIsOverLast) {
  Stage stage{{.viewport = {375, 900}}};
  const auto devSub = [](const char* name, const char* status, const char* planStatus, bool isAutoRenewing) {
    return DevSub{.id = name,
                  .status = status,
                  .isAutoRenewing = isAutoRenewing,
                  .expirationDate = "2020-03-07T12:00:00Z",
                  .name = name,
                  .planStatus = planStatus,
                  .price = 1000};
  };
  const app::DevSubGame game = {
      .name = "Rally Ridge",
      .devSubs = {devSub("old", "Inactive", "Open", false), devSub("on", "Active", "Open", true),
                  devSub("beta", "Active", "Open", false), devSub("Alpha", "Active", "Closed", true)}};
  stage.show([&] { return app::DevSubList(game, {}); });
  std::vector<std::string> shown;
  for (const Rig::Shown& each : stage.rig.dump()) {
    if (!each.text.empty() && each.text != "1000") shown.push_back(each.text);
  }
  EXPECT_THAT(shown, testing::ElementsAre("Rally Ridge", "Active Subscriptions", "Alpha", "Renews on 3/7/2020", "beta",
                                          "Expires on 3/7/2020", "on", "Renews on 3/7/2020", "Inactive Subscriptions",
                                          "old", "Expires on 3/7/2020"));
  EXPECT_THROW(stage.rig.find("Alpha/More"), Error);  // its plan is no longer sold
  EXPECT_THROW(stage.rig.find("old/More"), Error);
}

}  // namespace
