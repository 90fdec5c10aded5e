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
  Json askAs(const char* person, const std::string& call, const std::string& body) {
    const std::string address = "https://chat.kivora.example/v2/" + call;
    return Json::parse(
        site.answerAs(person, {.method = "POST", .url = address, .body = body, .authenticated = true})->reply.Body);
  }
  std::vector<std::string> hear() {  // on the user's device
    rig.advance(0.2);
    return std::exchange(heard, {});
  }
  std::vector<std::string> heard;
  std::vector<std::int64_t> numbers;

  site::Site site;
  Rig rig;
  Connection listener = rig.host().native.event.connect([this](const auto&, const auto& type, const auto& detail) {
    heard.push_back(type);
    numbers.push_back(Json::parse(detail)["SequenceNumber"].integer().value());
  });
};

TEST_F(Chat, AFriendWhoIsThereAnswers) {
  const std::string unread = "get-unread-conversation-count";
  ask("POST", "send-message", R"({"conversationId":4003,"message":"Hi Amara"})");
  ask("POST", "send-message", R"({"conversationId":4006,"message":"Are you there?"})");  // Leon is offline
  const Json before = ask("GET", unread)["count"];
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
  ask("POST", "rename-group-conversation", R"({"conversationId":)" + id + R"(,"newTitle":" Scones "})");
  EXPECT_EQ(ask("GET", "get-conversations?conversationIds=" + id).items().at(0)["title"], Json("Scones"));
  ask("POST", "remove-from-conversation", R"({"conversationId":)" + id + R"(,"participantUserId":1001})");
  EXPECT_FALSE(ask("GET", "get-messages?conversationId=" + id)["errors"].isNull());
}

TEST_F(Chat, SeveralMessagesGetOneAnswer) {
  for (const char* text : {"Hi", "Amara", "do you have a minute?"})
    ask("POST", "send-message", R"({"conversationId":4003,"message":")" + std::string(text) + R"("})");
  rig.advance(20);
  const Json page = ask("GET", "get-messages?conversationId=4003&pageSize=4");
  EXPECT_EQ(page.items().at(0)["senderTargetId"], Json(1004));
  EXPECT_EQ(page.items().at(1)["content"], Json("do you have a minute?"));
  EXPECT_EQ(page.items().at(3)["content"], Json("Hi"));
  EXPECT_GT(*page.items().at(1)["sent"].text(), *page.items().at(2)["sent"].text());
}

TEST_F(Chat, PeopleDoToTheUserWhatTheUserDoesToThem) {
  using testing::ElementsAre;
  const std::string group = R"({"participantUserIds":[1001,1002],"title":""})";
  const std::string id = *askAs("1003", "start-group-conversation", group)["conversation"]["id"].id();
  const std::string in = R"({"conversationId":)" + id;
  EXPECT_THAT(hear(), ElementsAre("NewConversation"));
  askAs("1002", "update-user-typing-status", in + R"(,"isTyping":true})");
  askAs("1002", "send-message", in + R"(,"message":"Boo!"})");
  EXPECT_THAT(hear(), ElementsAre("ParticipantTyping", "NewMessage"));
  const Json talk = ask("GET", "get-conversations?conversationIds=" + id).items().at(0);
  EXPECT_EQ(talk["title"], Json("pixel_heron, OakAndEmber"));
  EXPECT_EQ(talk["hasUnreadMessages"], Json(true));
  askAs("1003", "set-conversation-universe", in + R"(,"universeId":3001})");
  askAs("1003", "remove-from-conversation", in + R"(,"participantUserId":1001})");
  askAs("1003", "send-message", in + R"(,"message":"just us now"})");
  EXPECT_THAT(hear(), ElementsAre("ConversationUniverseChanged", "RemovedFromConversation"));
  EXPECT_TRUE(std::is_sorted(numbers.begin(), numbers.end(), std::less_equal<>()));
}

TEST_F(Chat, WhatIsToldWhileTheLineIsBrokenIsLostButCounted) {
  std::vector<std::string> states;
  const Connection connection = rig.host().native.connection.connect(
      [&](const auto& hub, const auto& state, const auto& number, const auto& all) {
        states.push_back(hub + " " + state + " " + number + " " + all);
      });
  site.world.line.setOpen(false);
  askAs("1003", "send-message", R"({"conversationId":4002,"message":"Can you hear me?"})");
  EXPECT_TRUE(hear().empty());
  site.world.line.setOpen(true);
  EXPECT_THAT(states,
              testing::ElementsAre("signalR Disconnected 0 {}", R"(signalR Connected 1 {"ChatNotifications":1})"));
}

TEST_F(Chat, OnlyItsWriterReadsAFilteredMessage) {
  const std::string text = R"({"conversationId":4002,"message":"Gadzooks, a gull"})";
  EXPECT_EQ(ask("POST", "send-message", text)["filteredForReceivers"], Json(true));
  askAs("1003", "send-message", text);
  const Json page = ask("GET", "get-messages?conversationId=4002&pageSize=2");
  EXPECT_EQ(page.items().at(0)["content"], Json("########, a gull"));
  EXPECT_EQ(page.items().at(1)["content"], Json("Gadzooks, a gull"));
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
