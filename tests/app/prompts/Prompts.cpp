#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/overlay/CentralOverlay.h"
#include "app/prompts/PremiumMigrationNotice.h"
#include "common/navigation/slices.h"
#include "common/overlay/actions.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class PromptsTest : public testing::Test {
 protected:
  void start() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
  }
  void tell(const char* type, const char* detail) {
    rig.host().native.event.fire("AntiAddictionNotifications", type, detail);
    rig.advance(0.1);
  }
  void tap(const char* text) {
    rig.tap(*rig.findText(text));
    rig.advance(0.1);
  }
  std::vector<std::string> reported() {
    std::vector<std::string> names;
    for (const auto& entry : rig.analytics()) {
      if (entry.name.starts_with("AutoUpgradePrompt_"))
        names.push_back(entry.name.substr(18) + " " + std::to_string(static_cast<int>(entry.value)));
    }
    return names;
  }
  int readMessages() {
    int count = 0;
    for (const auto& request : rig.requests()) count += request.url.find("mark-read") != std::string::npos ? 1 : 0;
    return count;
  }

  site::Site site;
  Rig rig{{.settings = {{"AutoUpgradeAlertWindowCountdown", "90"}}, .site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(PromptsTest, PlayTimeMessagesComeOneByOneAndEachIsReadOnce) {
  start();
  tell("",
       R"({"response":{"state":{"type":1,"messages":[{"id":7,"text":"Two hours"},{"id":8,"text":"Take a break"}]}}})");
  EXPECT_TRUE(rig.findText("Two hours"));
  rig.picture("play-time.png");
  EXPECT_EQ(readMessages(), 1);
  tap("OK");
  EXPECT_TRUE(rig.findText("Take a break"));
  EXPECT_EQ(readMessages(), 2);
  tap("OK");
  EXPECT_FALSE(rig.findText("Alert"));
}

TEST_F(PromptsTest, AnUpgradeIsAnsweredBeforeThePlayTimeMessageBelowIt) {
  start();
  std::string message;
  for (int i = 0; i < 60; ++i) message += "Take a break. ";
  tell("", (R"({"response":{"state":{"type":1,"messages":[{"id":7,"text":")" + message + R"("}]}}})").c_str());
  const auto ok = rig.findText("OK");
  rig.host().memory.set("AutoUpgradeConfirm", "Force");
  rig.advance(0.1);
  rig.tap(*ok);
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText(message));
}

TEST_F(PromptsTest, WhoIsLockedOutCanOnlySignOut) {
  start();
  tell("", R"({"response":{"state":{"type":2,"messages":[{"id":"a","text":"See you tomorrow"}]}}})");
  rig.picture("locked-out.png");
  EXPECT_FALSE(rig.findText("OK"));
  rig.fail("POST", "*logout*");
  tap("Log Out");
  rig.advance(30);
  EXPECT_EQ(rig.host().players.local.get()->id, "0");
  EXPECT_FALSE(rig.findText("See you tomorrow"));
}

TEST_F(PromptsTest, AMessageGoesWithWhomItWasFor) {
  start();
  tell("", R"({"response":{"state":{"type":2,"messages":[{"id":"a","text":"See you tomorrow"}]}}})");
  rig.host().players.local.set(engine::LocalPlayer{.id = "1004"});
  rig.advance(0.5);
  EXPECT_FALSE(rig.findText("See you tomorrow"));
}

TEST_F(PromptsTest, AnUpgradeGoesAheadByItself) {
  rig.host().memory.set("AutoUpgradeConfirm", "Idle");
  start();
  EXPECT_TRUE(rig.findText("A new version of the app is ready. The app will restart in 1 min to update."));
  rig.picture("upgrade.png");
  rig.advance(60);
  EXPECT_TRUE(rig.findText("A new version of the app is ready. The app will restart in 30 sec to update."));
  EXPECT_FALSE(rig.host().memory.get("DoUpgrade"));
  rig.advance(30);
  EXPECT_TRUE(rig.host().memory.get("DoUpgrade"));
  EXPECT_FALSE(rig.findText("Alert"));
  EXPECT_THAT(reported(), testing::ElementsAre("Idle 1", "Idle_Timeout 1"));
}

TEST_F(PromptsTest, AnUpgradeThatIsPutOffCountsNoFurther) {
  start();
  rig.host().memory.set("AutoUpgradeConfirm", "Idle");
  rig.advance(12.5);
  tap("Cancel");
  rig.advance(100);
  EXPECT_FALSE(rig.host().memory.get("DoUpgrade"));
  rig.host().memory.set("AutoUpgradeConfirm", "Force");
  rig.advance(0.1);
  EXPECT_FALSE(rig.findText("Cancel"));
  tap("OK");
  EXPECT_TRUE(rig.host().memory.get("DoUpgrade"));
  EXPECT_THAT(reported(), testing::ElementsAre("Idle 1", "Idle_Cancel 1", "Idle_Response 12", "Force 1"));
}

TEST(PremiumMigrationNotice, TellsWhatWasGrantedAndLeadsToTheMembership) {
  Rig rig;
  Surroundings around(vuxel::make<app::CentralOverlay>({.displayOrder = 12}));
  around.store.dispatch(actions::SetScreenSize{{375, 667}});
  app::PremiumMigrationArguments arguments;
  arguments.tokkaGranted = 450;
  around.store.dispatch(actions::SetCentralOverlay{OverlayType::PremiumMigrationNotice, share(std::move(arguments))});
  rig.step();
  EXPECT_THAT(rig.find("Scrolling/Text").get(Text), testing::HasSubstr("450 Tokka"));
  rig.tap(*rig.findText("OK"));
  rig.step();
  EXPECT_FALSE(rig.findText("OK"));
  EXPECT_EQ(getCurrentPage(around.store.state()).name, AppPage::PatronGuild);
}

}  // namespace
