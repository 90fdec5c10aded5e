#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Json.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace chat {
namespace {

using testing::ElementsAre;

Message message(MessageId id, int second, std::optional<MessageId> previous = {}) {
  return {.id = std::move(id),
          .conversationId = "1",
          .sent = DateTime(2026, 12, 23, 0, 0, second),
          .previousMessageId = std::move(previous),
          .messageType = std::string(MessageTypes::PlainText)};
}

class Conversations : public testing::Test {
 protected:
  Conversations() { store.dispatch(actions::ReceivedConversation{{.id = "1", .title = "Builders"}}); }
  const Conversation& conversation(const ConversationId& id = "1") {
    return *(_seen = store.state()[slices::Conversations].get(id));
  }
  std::vector<std::string> ids() {  // of the messages, each with the one before it, "?" for a gap
    std::vector<std::string> all;
    for (const auto& message : conversation().messages) {
      all.push_back(message->previousMessageId.value_or("?") + "<" + message->id);
    }
    return all;
  }
  void receive(std::vector<Message> messages, MessageId olderThan = {}) {
    store.dispatch(actions::ReceivedMessages{"1", std::move(messages), false, std::move(olderThan)});
  }

  Rig rig;
  kelta::Store store;

 private:
  Shared<Conversation> _seen;
};

TEST_F(Conversations, MessagesStandInOrderAndPagesJoin) {
  receive({message("m4", 4, "m3"), message("m3", 3)});  // a page comes newest first
  EXPECT_THAT(ids(), ElementsAre("?<m3", "m3<m4"));
  receive({message("m2", 2, "m1"), message("m1", 1)}, "m3");
  EXPECT_THAT(ids(), ElementsAre("?<m1", "m1<m2", "m2<m3", "m3<m4"));
  receive({message("m3", 3)});  // again: it keeps what is known of it
  EXPECT_THAT(ids(), ElementsAre("?<m1", "m1<m2", "m2<m3", "m3<m4"));
  EXPECT_EQ(conversation().lastUpdated, DateTime(2026, 12, 23, 0, 0, 4));
}

TEST_F(Conversations, WhatIsReadStaysRead) {
  receive({message("m1", 1)});
  store.dispatch(actions::ReceivedMessages{"1", {message("m2", 2)}, true});
  EXPECT_TRUE(conversation().hasUnreadMessages);
  store.dispatch(actions::ReadConversation{"1"});
  receive({message("m2", 2)});
  EXPECT_TRUE(conversation().messages.last()->read);
  EXPECT_FALSE(conversation().hasUnreadMessages);
}

TEST_F(Conversations, MessagesOnTheirWayOutLeaveWhenSentAndStayWhenRefused) {
  for (const int order : {1, 2, 3}) {
    Message out = message("sending-" + std::to_string(order), 0);
    out.order = order;
    store.dispatch(actions::SendingMessage{out});
  }
  store.dispatch(actions::SentMessage{"1", "sending-1"});
  store.dispatch(actions::MessageModerated{"1", "sending-1"});  // too late
  store.dispatch(actions::MessageModerated{"1", "sending-2"});
  store.dispatch(actions::MessageFailedToSend{"1", "sending-3"});
  ASSERT_EQ(conversation().sendingMessages.size(), 2u);
  EXPECT_TRUE(conversation().sendingMessages[0]->moderated);
  EXPECT_TRUE(conversation().sendingMessages[1]->failed);
}

TEST_F(Conversations, TheRealOneTakesThePlaceOfTheOneWaitedFor) {
  Conversation expected = {.id = IdForFakeOneOnOne({"45", "123"}),
                           .conversationType = std::string(Conversation::ONE_TO_ONE_CONVERSATION),
                           .participants = {"45", "123"}};
  store.dispatch(actions::ReceivedConversation{expected});
  Conversation real = expected;
  real.id = "9";
  real.participants = {"123", "45"};
  store.dispatch(actions::ReceivedConversation{real});
  EXPECT_FALSE(store.state()[slices::Conversations].contains(expected.id));
  EXPECT_TRUE(store.state()[slices::Conversations].contains("9"));

  store.dispatch(actions::ReceivedConversation{{.id = "1", .title = "Another"}});
  EXPECT_EQ(conversation().title, "Builders") << "What is known changes by its own actions only";
}

TEST_F(Conversations, RoutesGoBackToAnIntentAndNeverEnd) {
  const auto intents = [this] {
    std::vector<Intent> all;
    for (const auto& route : store.state()[slices::Location].history) all.push_back(route->intent);
    return all;
  };
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "1"}});
  store.dispatch(actions::SetRoute{Intent::NewChatGroup});
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "3"}, Intent::ConversationHub});
  EXPECT_THAT(intents(), ElementsAre(Intent::ConversationHub, Intent::Conversation));
  EXPECT_EQ(activeConversationId(store.state()), "3");
  store.dispatch(actions::SetRoute{{}, {}, Intent::GameShare});  // is not there
  store.dispatch(actions::RemoveRoute{Intent::GameShare});
  store.dispatch(actions::PopRoute());
  store.dispatch(actions::PopRoute());
  EXPECT_THAT(intents(), ElementsAre(Intent::ConversationHub));

  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "1"}});
  store.dispatch(actions::SetRoute{Intent::GroupDetail, {.conversationId = "1"}});
  store.dispatch(actions::RemovedConversation{"2"});
  EXPECT_EQ(intents().size(), 3u);
  store.dispatch(actions::RemovedConversation{"1"});
  EXPECT_THAT(intents(), ElementsAre(Intent::ConversationHub)) << "Nobody stays in a conversation that is gone";
}

TEST(ChatRecords, ReadWhatTheServiceSendsAndRefuseWhatCannotBeShown) {
  const Rig rig;
  const Conversation conversation = Conversation::fromWeb(
      Json::parse(R"({"id":9007199254740993,"participants":[{"targetId":7},{"name":"nobody"},{"targetId":"8"}],)"
                  R"("conversationUniverse":{"universeId":1,"rootPlaceId":2},"lastUpdated":"yesterday"})"));
  EXPECT_EQ(conversation.id, "9007199254740993");
  EXPECT_THAT(conversation.participants, ElementsAre(UserId("7"), UserId("8")));
  EXPECT_EQ(conversation.pinnedGame.rootPlaceId, "2");

  const auto read = [](std::string_view rest) {
    return Message::fromWeb(
        Json::parse(R"({"id":"m","senderTargetId":7,"sent":"2026-12-23T10:00:00Z",)" + std::string(rest) + "}"), "1");
  };
  EXPECT_EQ(read(R"("messageType":"PlainText","content":"")").content, "");
  EXPECT_EQ(read(R"("messageType":"Link","link":{"type":"Game","game":{"universeId":5}})").gameLink, "5");
  EXPECT_EQ(read(R"("messageType":"Link","link":{"type":"Song"})").gameLink, std::nullopt);
  EXPECT_EQ(read(R"("messageType":"Dance","content":"x")").content, std::nullopt);
  EXPECT_THROW(read(R"("messageType":"PlainText","sent":"soon")"), JsonError);
  EXPECT_THROW(Message::fromSentWeb(Json::parse(R"({"resultType":"Moderated"})"), "1", "7"), JsonError);
}

}  // namespace
}  // namespace chat
