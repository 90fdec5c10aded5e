#include <gtest/gtest.h>

#include "common/chat/GeneratedStrings.h"
#include "common/chat/requests.h"
#include "common/chat/thunks.h"
#include "common/http/Networking.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

class Invite : public testing::Test {
 protected:
  Invite() {
    rig.engine().web().setSiteAddress("https://www.kivora.example");
    rig.answer("POST", "*start-one-to-one-conversation", 200, R"({"conversation":{"id":9007199254740993}})");
    rig.answer("POST", "*send-message", 200, R"({"resultType":"Moderated"})");
    rig.answer("POST", "*send-game-link-message", 200, R"({"resultType":"Success"})");
  }
  std::vector<std::string> bodies() const {
    std::vector<std::string> all;
    for (const auto& request : rig.requests()) all.push_back(request.body);
    return all;
  }
  const PlaceInfoModel place{.placeId = "51", .universeId = "500", .universeRootPlaceId = "50", .name = "Brick Run"};

  Rig rig;
  Networking networking;
  kelta::Store store;
};

TEST_F(Invite, WritesATextAndALinkIntoTheConversation) {
  rig.host().locale.current.set("de-de");
  std::string result;
  thunks::ApiSendGameInvite(store, networking, "7", place).andThen([&](const GameInviteResult& invite) {
    result = invite.resultType + " " + invite.conversationId + " " + invite.placeId;
  });
  rig.host().locale.current.set("en-us");
  rig.advance(1);
  EXPECT_EQ(result, "Success 9007199254740993 50");
  EXPECT_EQ(bodies(), (std::vector<std::string>{
                          R"({"participantuserId":"7"})",
                          R"({"conversationId":"9007199254740993","message":"Komm und spiel mit mir Brick Run"})",
                          R"({"conversationId":"9007199254740993","universeId":"500"})"}));
}

TEST_F(Invite, AFailedStartPostsNothing) {
  rig.answer("POST", "*start-one-to-one-conversation", 400, "{}");
  bool failed = false;
  thunks::ApiSendGameInvite(store, networking, "7", place).catch_([&](const std::exception_ptr&) { failed = true; });
  rig.advance(1);
  EXPECT_TRUE(failed);
  EXPECT_EQ(rig.requests().size(), 1u);
}

TEST_F(Invite, ConversationStartersAreDecorated) {
  (void)requests::ChatSendMessage(networking, "1", "Hi", {"icebreaker"});
  EXPECT_EQ(bodies()[0], R"({"conversationId":"1","message":"Hi","decorators":["icebreaker"]})");
  EXPECT_THROW((void)requests::ChatSendGameLinkMessage(networking, "1", ""), Error);
}

TEST(GeneratedStrings, AreSpanishOnly) {
  EXPECT_EQ(GeneratedStrings("SEND", "es"), "Enviar");
  EXPECT_EQ(GeneratedStrings("SEND", "en"), std::nullopt);
}

}  // namespace
