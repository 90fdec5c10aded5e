#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class Chat : public testing::Test {
 protected:
  Json ask(const std::string& method, const std::string& call, const std::string& body = "") {
    const std::string address = "https://chat.kivora.example/v2/" + call;
    return Json::parse(
        site.answer({.method = method, .url = address, .body = body, .authenticated = true})->reply.Body);
  }
  std::vector<std::string> heard;  // by the user's device

  site::Site site;
  Rig rig;
  Connection listener = rig.host().native.event.connect(
      [this](const std::string&, const std::string& type, const std::string&) { heard.push_back(type); });
};

TEST_F(Chat, AFriendWhoIsThereAnswers) {
  const std::string unread = "get-unread-conversation-count";
  const Json before = ask("GET", unread)["count"];
  ask("POST", "send-message", R"({"conversationId":4003,"message":"Hi Amara"})");
  ask("POST", "send-message", R"({"conversationId":4006,"message":"Are you there?"})");  // Leon is offline
  EXPECT_EQ(ask("GET", unread)["count"], before);
  rig.advance(6);
  EXPECT_THAT(heard, testing::ElementsAre("NewMessageBySelf", "NewMessageBySelf", "ParticipantTyping", "NewMessage"));
  EXPECT_EQ(*ask("GET", unread)["count"].integer(), *before.integer() + 1);
  const Json latest = ask("GET", "get-messages?conversationId=4003&pageSize=2");
  EXPECT_EQ(latest.items().at(0)["senderTargetId"], Json(1004));
  EXPECT_EQ(latest.items().at(0)["read"], Json(false));
  EXPECT_EQ(latest.items().at(1)["content"], Json("Hi Amara"));
  ask("POST", "mark-as-read", R"({"conversationId":4003})");
  EXPECT_EQ(ask("GET", unread)["count"], before);
}

TEST_F(Chat, PagesGoBackToTheFirstMessage) {
  std::vector<std::string> ids;
  for (std::string before;; before = ids.back()) {
    const Json page = ask("GET", "get-messages?conversationId=4001&pageSize=30&exclusiveStartMessageId=" + before);
    for (const Json& message : page.items()) ids.push_back(*message["id"].text());
    if (page.items().size() < 30) break;
  }
  EXPECT_EQ(ids.size(), site.world.conversations.at("4001").messages.size());
  EXPECT_TRUE(std::is_sorted(ids.rbegin(), ids.rend()));
}

TEST_F(Chat, OnlyMembersReadAndChangeAGroup) {
  const std::string group = R"({"participantUserIds":[1002,1003],"title":"Oars and scones"})";
  const std::string id = *ask("POST", "start-group-conversation", group)["conversation"]["id"].id();
  EXPECT_EQ(ask("GET", "get-user-conversations").items().at(0)["title"], Json("Oars and scones"));
  ask("POST", "rename-group-conversation", R"({"conversationId":)" + id + R"(,"newTitle":"Scones"})");
  EXPECT_EQ(ask("GET", "get-conversations?conversationIds=" + id).items().at(0)["title"], Json("Scones"));
  ask("POST", "remove-from-conversation", R"({"conversationId":)" + id + R"(,"participantUserId":1001})");
  EXPECT_FALSE(ask("GET", "get-messages?conversationId=" + id)["errors"].isNull());
}

TEST_F(Chat, FriendsAreAnnouncedWhenTheyComeAndGo) {
  site.answer({.method = "POST",
               .url = "https://presence.kivora.example/v1/presence/users",
               .body = R"({"userIds":[1015]})",
               .authenticated = true});
  rig.advance(181);
  EXPECT_THAT(heard, testing::Contains("PresenceChanged"));
}

}  // namespace
