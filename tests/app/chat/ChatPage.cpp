#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class ChatPageTest : public testing::Test {
 protected:
  ChatPageTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(2);
    rig.tap(rig.find("Tabs/Chat"));
    rig.advance(1);
  }
  bool sees(const char* shown) const { return static_cast<bool>(rig.findText(shown)); }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(ChatPageTest, AConversationOpensOverTheListAndTheBackButtonLeadsOut) {
  EXPECT_TRUE(sees("lofi_llama"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 48);
  rig.tap(*rig.findText("lofi_llama"));
  rig.advance(1);
  EXPECT_FALSE(sees("Chat"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 0);  // the tabs make room
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(sees("Chat"));
  EXPECT_EQ(rig.host().screen.inset.get().bottom, 48);
  rig.back();  // now it is for the device
  rig.advance(1);
  EXPECT_TRUE(sees("Chat"));
}

TEST_F(ChatPageTest, ALinkToAConversationOpensItInTheChat) {
  rig.host().native.event.fire("Navigations", "Destination",
                               R"({"appName":"Chat","parameters":{"conversationId":4001}})");
  rig.advance(1);
  EXPECT_FALSE(sees("lofi_llama"));
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(sees("lofi_llama"));
}

}  // namespace
