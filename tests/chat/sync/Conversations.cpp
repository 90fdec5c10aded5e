#include <gmock/gmock.h>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/ChatEventReceiver.h"
#include "chat/sync/slices.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/thunks.h"
#include "common/http/PerformFetch.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "tests/common/Client.h"

namespace chat {
namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;

class ChatSync : public Client {
 protected:
  void load() {
    (void)thunks::FetchChatData(session);
    rig.advance(1);
  }
  void restart() {
    endRequestSession(session);
    thunks::ClearUserSpecificData(store);
    store.dispatch(actions::SetLocalUserId{me});
    load();
  }
  Shared<Conversation> talk(const ConversationId& id) const { return valueOf(slices::Conversations).get(id); }
  site::Conversation& talkThere(const ConversationId& id) { return site.world.conversations.at(id); }
  void hear(const ConversationId& id, const UserId& who, const std::string& text) {
    site.world.say(talkThere(id), who, text);
    rig.advance(1);
  }
  void turn(const std::string& type) {  // "ChatDisabled" or "ChatEnabled"
    rig.fire("host.event", {"ChatPrivacySettingNotifications", type, R"({"Type":")" + type + R"("})"});
    rig.advance(1);
  }
  int callsOf(const std::string& call) const {
    return static_cast<int>(std::ranges::count_if(
        rig.requests(), [&](const auto& request) { return request.url.find(call) != std::string::npos; }));
  }
  std::vector<std::string> lastTexts(const ConversationId& id, std::size_t count) const {
    std::vector<std::string> texts;
    for (const Shared<Message>& message : talk(id)->messages) texts.push_back(message->content.value_or("?"));
    return {texts.end() - static_cast<std::ptrdiff_t>(count), texts.end()};
  }

  ChatEventReceiver events{session};
};

TEST_F(ChatSync, TheListComesPageByPageAndEndsWithTheFriends) {
  load();
  EXPECT_TRUE(valueOf(slices::AppLoaded));
  EXPECT_EQ(valueOf(slices::Conversations).size(), 30u);
  EXPECT_GT(valueOf(slices::FriendCount), 0) << "The button for a new chat waits for them";
  EXPECT_FALSE(talk("4001")->messages.empty());
  const int unread = valueOf(slices::UnreadConversationCount);
  EXPECT_GT(unread, 0);
  EXPECT_EQ(rig.broadcasts().back().payload, std::to_string(unread));

  while (!valueOf(slices::OldestConversationIsFetched)) {
    (void)thunks::GetLocalUserConversations(session);
    rig.advance(1);
  }
  std::set<UserId> met;
  for (const auto& [id, conversation] : ConversationMap(valueOf(slices::Conversations))) {
    if (!conversation->isOneToOne()) continue;
    for (const UserId& user : conversation->participants) EXPECT_TRUE(user == me || met.insert(user).second) << user;
  }
  EXPECT_THAT(met, IsSupersetOf(site.world.people.at(me).friends));
}

TEST_F(ChatSync, WhatTheSiteHasRefusedComesWhenSomebodyLooks) {
  load();
  const std::vector<std::function<void()>> looks = {
      [this] { store.dispatch(actions::ToggleChatPaused{false}); },
      [this] {
        store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4002"}});
      }};
  for (const auto& look : looks) {
    rig.answer("GET", "*get-messages*", {httpReply(403, "{}")}, 1);
    const std::string words = "Boo " + std::to_string(callsOf(""));
    hear("4002", "1003", words);
    EXPECT_NE(lastTexts("4002", 1).front(), words);
    look();
    rig.advance(1);
    EXPECT_EQ(lastTexts("4002", 1).front(), words);
  }

  rig.answer("GET", "*get-messages*", 403, "{}");
  for (const char* const id : {"4001", "4002", "4003"}) hear(id, "1003", "Boo!");
  const int before = callsOf("get-messages");
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4001"}});
  rig.advance(1);
  EXPECT_EQ(callsOf("get-messages"), before + 1) << "The others are not looked at";
}

TEST_F(ChatSync, WhatOthersWriteArrivesOnceAndCountsUntilItIsRead) {
  load();
  const int unread = valueOf(slices::UnreadConversationCount);
  const int before = callsOf("get-messages");
  for (int i = 1; i <= 12; ++i) site.world.say(talkThere("4003"), "1004", std::to_string(i));
  rig.advance(1);
  EXPECT_THAT(lastTexts("4003", 3), ElementsAre("10", "11", "12"));
  EXPECT_EQ(valueOf(slices::UnreadConversationCount), unread + 1);
  EXPECT_LT(callsOf("get-messages") - before, 40);

  thunks::MarkConversationAsRead(session, "4003");
  thunks::MarkConversationAsRead(session, "4003");
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::UnreadConversationCount), unread);
  EXPECT_EQ(talkThere("4003").unreadBy(me), 0);
}

TEST_F(ChatSync, AfterABreakAllThatWasMissedIsThere) {
  load();
  site.world.line.setOpen(false);
  rig.advance(1);
  hear("4003", "1004", "Anybody?");
  hear("4007", "1009", "One");
  talkThere("4001").title = "Lamp Crew";
  std::erase(talkThere("4004").people, me);
  (void)thunks::SendMessage(session, "4007", "Two");  // it stands right after what is not known yet
  rig.advance(1);
  EXPECT_THAT(lastTexts("4007", 1), ElementsAre("Two"));
  rig.answer("GET", "*/get-messages?conversationId=4004*", {httpReply(500, "{}")}, 1);
  site.world.line.setOpen(true);
  rig.advance(2);
  EXPECT_THAT(lastTexts("4007", 2), ElementsAre("One", "Two"));
  EXPECT_THAT(lastTexts("4003", 1), ElementsAre("Anybody?"));
  EXPECT_EQ(talk("4001")->title, "Lamp Crew");
  rig.advance(2);
  EXPECT_FALSE(talk("4004"));  // somebody has taken the user out
}

TEST_F(ChatSync, TheFirstMessageThatWasMissedIsUnread) {
  load();
  const ConversationId id =
      result(thunks::CreateConversation(session, {.title = "Oars", .participants = {"1002", "1003"}}));
  site.world.line.setOpen(false);
  hear(id, "1002", "Row!");
  site.world.line.setOpen(true);
  rig.advance(2);
  EXPECT_THAT(lastTexts(id, 1), ElementsAre("Row!"));
  EXPECT_TRUE(talk(id)->hasUnreadMessages);
}

TEST_F(ChatSync, NoNewsIsLostToABusyService) {
  for (const char* const call : {"get-messages", "multi-get-latest-messages", "get-unread-conversation-count"})
    rig.answer("GET", "*/" + std::string(call) + "*", {httpReply(500, "{}")}, 1);
  load();
  hear("4003", "1004", "Anybody?");
  rig.advance(5);
  ASSERT_FALSE(talk("4003")->messages.empty());
  EXPECT_THAT(lastTexts("4003", 1), ElementsAre("Anybody?"));
  EXPECT_FALSE(talk("4001")->messages.empty()) << "The list shows what was said last";
  EXPECT_GT(valueOf(slices::UnreadConversationCount), 0);

  rig.answer("GET", "*/get-conversations*", {httpReply(500, "{}")}, 1);
  (void)site.answerAs("1002", {.method = "POST",
                               .url = "https://chat.kivora.example/v2/start-group-conversation",
                               .body = R"({"participantUserIds":[1001,1003],"title":"Oars"})",
                               .authenticated = true});
  rig.advance(5);
  EXPECT_TRUE(std::ranges::any_of(valueOf(slices::Conversations), [](const auto& entry) {
    return entry.second->title == "Oars";
  })) << "Who is taken into a group finds it";
}

TEST_F(ChatSync, AConversationThatChangesOftenIsAskedForOnce) {
  load();
  const int before = callsOf("get-conversations");
  rig.answer("GET", "*/get-conversations*", 500, "{}");
  for (int i = 0; i < 3; ++i)
    rig.fire("host.event", {"ChatNotifications", "ConversationTitleChanged", R"({"ConversationId":4001})"});
  rig.advance(1);
  EXPECT_EQ(callsOf("get-conversations"), before + 3);
  rig.advance(2);
  EXPECT_EQ(callsOf("get-conversations"), before + 4);
}

TEST_F(ChatSync, WhatWasMissedIsAskedForUntilItComes) {
  load();
  site.world.line.setOpen(false);
  hear("4003", "1004", "Anybody?");
  rig.answer("GET", "*/chat-settings*", {httpReply(500, "{}")}, 1);
  rig.answer("GET", "*/get-user-conversations*", {httpReply(503, "")}, 8);
  site.world.line.setOpen(true);
  rig.advance(1);
  EXPECT_THAT(lastTexts("4003", 1), testing::Not(ElementsAre("Anybody?")));
  rig.advance(60);
  EXPECT_THAT(lastTexts("4003", 1), ElementsAre("Anybody?"));
}

TEST_F(ChatSync, SilentSettingsHoldUpNoNews) {
  load();
  site.world.line.setOpen(false);
  hear("4003", "1004", "Anybody?");
  const auto release = rig.hold("GET", "*/chat-settings*", httpReply(200, "{}"));
  site.world.line.setOpen(true);
  rig.advance(6);
  EXPECT_THAT(lastTexts("4003", 1), ElementsAre("Anybody?"));
}

TEST_F(ChatSync, WhatTheChatStartsWithIsAskedForInOneLoop) {
  rig.answer("GET", "*/chat-settings*", 500, "{}");
  (void)thunks::LoadChat(session);
  rig.advance(1);
  site.world.line.setOpen(false);
  hear("4003", "1004", "Anybody?");
  site.world.line.setOpen(true);
  rig.advance(600, 1);
  EXPECT_LT(callsOf("/chat-settings"), 30);
}

TEST_F(ChatSync, TheUnreadOnesAreCountedAsTheyComeAndGo) {
  load();
  const auto isRight = [this] {
    int unread = 0;
    for (const auto& [id, conversation] : site.world.conversations)
      unread += conversation.holds(me) && conversation.unreadBy(me) > 0 ? 1 : 0;
    return valueOf(slices::UnreadConversationCount) == unread;
  };
  ASSERT_TRUE(isRight());
  hear("4040", "1004", "Here I am");  // of a later page
  EXPECT_TRUE(isRight());
  site.world.say(talkThere("4039"), "1004", "And I");
  rig.fire("host.event", {"AppShellNotifications", "StartConversationWithId", "4039"});
  while (!talk("4039")) rig.step();
  EXPECT_TRUE(talk("4039")->hasUnreadMessages);
  thunks::MarkConversationAsRead(session, "4039");
  rig.advance(1);
  EXPECT_TRUE(isRight());

  hear("4003", "1004", "Bye");
  rig.fire("host.event", {"ChatNotifications", "RemovedFromConversation", R"({"ConversationId":4003})"});
  std::erase(talkThere("4003").people, me);
  rig.advance(1);
  EXPECT_TRUE(isRight());
}

TEST_F(ChatSync, AnOlderListUndoesNothing) {
  load();
  for (const char* id : {"4001", "4003"}) thunks::MarkConversationAsRead(session, id);
  rig.advance(1);
  const int unread = valueOf(slices::UnreadConversationCount);
  const auto asked = std::ranges::find_if(
      rig.requests(), [](const auto& request) { return request.url.find("get-user-conv") != std::string::npos; });
  const auto release = rig.hold("GET", "*/get-user-conversations*", site.answer(*asked)->reply);
  (void)thunks::RefreshConversations(session);
  hear("4003", "1004", "Are you there?");
  result(thunks::PinGame(session, "4003", "3001"));
  result(thunks::RemoveUserFromConversation(session, "4001", me));
  ASSERT_FALSE(talk("4001"));
  release();
  rig.advance(2);
  EXPECT_FALSE(talk("4001"));
  EXPECT_EQ(talk("4003")->pinnedGame.universeId, "3001");
  EXPECT_TRUE(talk("4003")->hasUnreadMessages);
  thunks::MarkConversationAsRead(session, "4003");
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::UnreadConversationCount), unread);
  EXPECT_EQ(talkThere("4003").unreadBy(me), 0);
}

TEST_F(ChatSync, OlderMessagesGoBackToTheFirst) {
  load();
  while (!talk("4001")->fetchedOldestMessage) {
    const auto before = talk("4001")->messages.size();
    (void)thunks::GetOlderMessages(session, "4001");
    rig.advance(1);
    ASSERT_GT(talk("4001")->messages.size(), before);
  }
  EXPECT_EQ(talk("4001")->messages.size(), talkThere("4001").messages.size());
}

TEST_F(ChatSync, AMessageShowsHowItsSendingEnds) {
  load();
  const auto sent = thunks::SendMessage(session, "4006", "Hello");
  const auto moderated = thunks::SendMessage(session, "4006", "fiddlesticks");
  rig.fail("POST", "*/send-game-link-message", HttpProblem::TimedOut);
  const auto failed = thunks::SendGameLinkMessage(session, "4006", "3001");
  EXPECT_EQ(talk("4006")->sendingMessages.size(), 3u);
  EXPECT_GT(talk("4006")->sendingMessages.first()->sent.GetUnixTimestamp(),
            talk("4006")->messages.last()->sent.GetUnixTimestamp());
  EXPECT_EQ(result(sent).result, SendingResult::SENT);
  EXPECT_EQ(result(moderated).result, SendingResult::MODERATED);
  rig.advance(6);  // it may have been late
  EXPECT_EQ(result(failed).result, SendingResult::FAILED);
  EXPECT_THAT(lastTexts("4006", 1), ElementsAre("Hello"));
  ASSERT_EQ(talk("4006")->sendingMessages.size(), 2u);
  EXPECT_TRUE(talk("4006")->sendingMessages[0]->moderated);
  EXPECT_GT(timeOf(*talk("4006")->sendingMessages[0]), timeOf(*talk("4006")->messages.last())) << "It was sent later";
  EXPECT_TRUE(talk("4006")->sendingMessages[1]->failed);
  EXPECT_EQ(talk("4006")->sendingMessages[1]->gameLink, "3001");
}

TEST_F(ChatSync, WithoutAConnectionAllThatWaitsIsMarkedAtOnce) {
  load();
  rig.fail("POST", "*/send-message");
  for (const char* text : {"one", "two", "three", "four"}) (void)thunks::SendMessage(session, "4006", text);
  rig.advance(35);
  ASSERT_EQ(talk("4006")->sendingMessages.size(), 4u);
  for (const Shared<Message>& message : talk("4006")->sendingMessages) EXPECT_TRUE(message->failed);
  rig.answer("POST", "*/send-message", 200, R"({"resultType":"Moderated"})");
  EXPECT_EQ(result(thunks::SendMessage(session, "4006", "five")).result, SendingResult::MODERATED)
      << "It is tried again";
}

TEST_F(ChatSync, TypingShowsForAWhile) {
  load();
  const auto typing = [&] { return talk("4003")->usersTyping.contains("1004"); };
  const auto type = [&] {
    rig.fire("host.event", {"ChatNotifications", "ParticipantTyping", R"({"ConversationId":4003,"UserId":1004})"});
  };
  type();
  rig.advance(5);
  type();
  rig.advance(7.5);
  EXPECT_TRUE(typing());
  rig.advance(1);
  EXPECT_FALSE(typing());
  type();
  rig.advance(1);
  EXPECT_TRUE(typing());
  hear("4003", "1004", "That was it");
  EXPECT_FALSE(typing());
}

TEST_F(ChatSync, WhatTheHostGarblesDoesNoHarm) {
  load();
  const auto before = valueOf(slices::Conversations);
  for (const char* detail : {"", "{", "7", "[]", "{}", R"({"ConversationId":""})", R"({"ConversationId":{"a":1.5}})"}) {
    for (const char* type : {"NewMessage", "ParticipantTyping", "ConversationRemoved"})
      rig.fire("host.event", {"ChatNotifications", type, detail});
    rig.fire("host.event", {"PresenceBulkNotifications", "PresenceChanged", detail});
    rig.fire("host.event", {"AppShellNotifications", "StartConversationWithId", detail});
  }
  rig.advance(1);
  EXPECT_EQ(valueOf(slices::Conversations), before);
  EXPECT_EQ(activeConversationId(store.state()), "");
}

TEST_F(ChatSync, FriendsHaveTheNamesThatTheUserGaveThem) {
  rig.host().settings.set("UniChatAliasesV5", "true");
  load();
  const auto aliases = valueOf(slices::Aliases).byUserId;
  ASSERT_FALSE(aliases.empty());
  const auto [id, alias] = *aliases.begin();
  rig.fire("host.event",
           {"UserTagChangeNotification", "", R"({"Type":"UserTagUpdate","NewAlias":"","UserId":)" + id + "}"});
  rig.step();
  EXPECT_FALSE(valueOf(slices::Aliases).byUserId.contains(id));
}

TEST_F(ChatSync, TheirNamesCanComeWithTheFriends) {
  rig.host().settings.set("UniChatAliasesV5", "true");
  rig.host().settings.set("FetchAliasesOnStartup", "true");
  load();
  EXPECT_TRUE(valueOf(slices::Aliases).byUserId.contains("1028"));
  EXPECT_EQ(callsOf("get-tags"), 1) << "Not with the conversations";
}

TEST_F(ChatSync, TheHostOpensAConversation) {
  load();
  rig.fire("host.event", {"AppShellNotifications", "StartConversationWithId", "4040"});  // of a later page
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store.state()), "4040");
  EXPECT_TRUE(talk("4040"));
  rig.answer("POST", "*/start-one-to-one-conversation", 400, "{}");
  rig.fire("host.event", {"AppShellNotifications", "StartConversationWithUserId", "1004"});
  rig.advance(1);
  ASSERT_TRUE(valueOf(slices::Toast));
  EXPECT_EQ(valueOf(slices::Toast)->id, ToastIDs::NETWORK_ERROR);
}

TEST_F(ChatSync, WhileTheChatIsTurnedOffNoConversationIsOpen) {
  load();
  const auto open = [this](const char* how, const char* id) {
    rig.fire("host.event", {"AppShellNotifications", how, id});
    rig.advance(1);
    return activeConversationId(store.state());
  };
  EXPECT_EQ(open("StartConversationWithId", "4001"), "4001");
  rig.answer("GET", "*/chat-settings*", {httpReply(200, R"({"chatEnabled":false})")}, 3);
  turn("ChatDisabled");
  EXPECT_EQ(activeConversationId(store.state()), "");
  EXPECT_EQ(open("StartConversationWithId", "4001"), "");
  EXPECT_EQ(open("StartConversationWithUserId", "1004"), "");
  EXPECT_EQ(valueOf(slices::Toast), std::nullopt) << "The list says why";
  EXPECT_EQ(open("StartConversationWithId", "4001"), "");
  EXPECT_EQ(open("StartConversationWithId", "4001"), "4001") << "It was turned on, and nobody has told";
}

TEST_F(ChatSync, LateSettingsCallNobodyAwayFromAConversation) {
  load();
  turn("ChatDisabled");
  const auto arrive = rig.hold("GET", "*/chat-settings*", httpReply(200, "{}"));
  (void)thunks::OpenConversation(session, "4001");
  turn("ChatEnabled");
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4002"}});
  arrive();
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store.state()), "4002");
}

TEST_F(ChatSync, NothingIsUnreadWhileTheChatIsTurnedOff) {
  load();
  turn("ChatDisabled");
  hear("4003", "1004", "Anybody?");
  EXPECT_EQ(rig.broadcasts().back().payload, "");
  turn("ChatEnabled");
  EXPECT_EQ(rig.broadcasts().back().payload, std::to_string(valueOf(slices::UnreadConversationCount)));
}

TEST_F(ChatSync, TheSettingsThatTheHostTellsOutliveAnOlderReply) {
  load();
  const auto arrive = rig.hold("GET", "*/chat-settings*", httpReply(200, R"({"chatEnabled":false})"));
  (void)thunks::FetchChatSettings(session);
  rig.advance(1);
  turn("ChatEnabled");
  arrive();
  rig.advance(1);
  EXPECT_TRUE(valueOf(slices::ChatSettings).chatEnabled);
}

TEST_F(ChatSync, WhoHasLeftAGroupKeepsTheirName) {
  site.world.people["1999"] = {.id = "1999", .name = "FormerMember", .presence = {{}}};
  load();
  hear("4040", "1999", "I am off. Bye!");
  ASSERT_TRUE(valueOf(slices::Users).contains("1999"));
  EXPECT_EQ(valueOf(slices::Users).get("1999")->name, "FormerMember");
}

TEST_F(ChatSync, ANameThatDoesNotComeIsNotAskedForWithEachMessage) {
  load();
  for (const auto& [who, status] : {std::pair<UserId, int>("1998", 404), {"1999", 500}}) {
    rig.answer("GET", "https://api.*/users/" + who, {httpReply(status, "{}")});
    for (int i = 0; i < 10; ++i) hear("4040", who, "Anybody?");
    EXPECT_LT(callsOf("/users/" + who), 5) << status;
  }
}

TEST_F(ChatSync, TheListShowsThatAConversationIsComingAndNoOtherOneMeanwhile) {
  load();
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4001"}});
  site.delay = 3;
  rig.fire("host.event", {"AppShellNotifications", "StartConversationWithUserId", "1004"});
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store.state()), "");
  EXPECT_TRUE(valueOf(slices::OpeningConversation));
  rig.advance(3);
  EXPECT_THAT(talk(activeConversationId(store.state()))->participants, testing::UnorderedElementsAre(me, "1004"));
  EXPECT_FALSE(valueOf(slices::OpeningConversation));
}

TEST_F(ChatSync, OfTwoConversationsThatAreOnTheirWayTheLastOneOpens) {
  load();
  site.delay = 3;
  for (const char* const friendId : {"1004", "1005"}) {
    rig.fire("host.event", {"AppShellNotifications", "StartConversationWithUserId", friendId});
    rig.advance(2);
  }
  EXPECT_TRUE(valueOf(slices::OpeningConversation)) << "The first one is here";
  rig.advance(2);
  EXPECT_THAT(talk(activeConversationId(store.state()))->participants, testing::UnorderedElementsAre(me, "1005"));
}

TEST_F(ChatSync, WhoHasBegunANewChatIsNotCalledAwayToTheOneThatComesLate) {
  load();
  site.delay = 3;
  rig.fire("host.event", {"AppShellNotifications", "StartConversationWithId", "4040"});  // of a later page
  rig.advance(1);
  store.dispatch(actions::SetRoute{Intent::CreateChat});
  rig.advance(5);
  EXPECT_EQ(valueOf(slices::Location).current()->intent, Intent::CreateChat);
}

TEST_F(ChatSync, WhoClosesANewGroupThatIsOnItsWayAndWritesToSomebodyIsNotCalledAway) {
  load();
  site.delay = 3;
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4003"}});
  for (const actions::SetRoute& way : {actions::SetRoute{Intent::CreateChat},  // on a tablet the other one stays open
                                       actions::SetRoute{Intent::EditChatGroup, {.conversationId = "4003"}}}) {
    store.dispatch(way);
    (void)thunks::StartConversation(session, {.participants = {"1002", "1003"}});
    rig.advance(1);
    store.dispatch(actions::PopRoute{});
    rig.advance(10);
    EXPECT_EQ(activeConversationId(store.state()), "4003");
  }
}

TEST_F(ChatSync, AGroupIsMadeChangedAndLeft) {
  load();
  const ConversationId id =
      result(thunks::CreateConversation(session, {.title = "Oars", .participants = {"1002", "1003"}}));
  EXPECT_EQ(talk(id)->title, "Oars");
  result(thunks::RenameGroupConversation(session, id, "Scones"));
  result(thunks::AddUsersToConversation(session, id, {"1004"}));
  EXPECT_EQ(talk(id)->title, "Scones");
  EXPECT_THAT(talk(id)->participants, testing::UnorderedElementsAre(me, "1002", "1003", "1004"));
  EXPECT_THROW(result(thunks::RenameGroupConversation(session, id, "fiddlesticks")), Refused);
  EXPECT_EQ(valueOf(slices::Toast)->id, ToastIDs::GROUP_NAME_MODERATED);

  rig.answer("POST", "*/remove-from-conversation", {httpReply(400, "{}")}, 1);
  EXPECT_THROW(result(thunks::RemoveUserFromConversation(session, id, "1002")), Failure);
  EXPECT_THAT(valueOf(slices::Alerts).first()->messageArguments,
              testing::Contains(testing::Pair("CONVERSATION_TITLE", testing::_)));
  result(thunks::RemoveUserFromConversation(session, id, me));
  EXPECT_FALSE(talk(id));
}

// What is asked for is done, and nobody hears of it.
class LostAnswers : public ChatSync {
 protected:
  void lose(const std::string& call, const std::string& body) {
    rig.fail("POST", "*/" + call, HttpProblem::TimedOut);
    (void)site.answerAs(
        me, {.method = "POST", .url = "https://chat.kivora.example/v2/" + call, .body = body, .authenticated = true});
    rig.fire("host.connection", {"signalR", "Connected", "", ""});
  }
  void expectNoBadNews() {
    EXPECT_TRUE(valueOf(slices::Alerts).empty());
    EXPECT_FALSE(valueOf(slices::Toast));
  }
};

TEST_F(LostAnswers, WhatHasComeAboutHasNotFailed) {
  load();
  const ConversationId id =
      result(thunks::CreateConversation(session, {.title = "Oars", .participants = {"1002", "1003"}}));
  const std::string inIt = R"({"conversationId":)" + id + ",";
  lose("rename-group-conversation", inIt + R"("newTitle":"Scones"})");
  EXPECT_NO_THROW(result(thunks::RenameGroupConversation(session, id, "Scones")));
  lose("add-to-conversation", inIt + R"("participantUserIds":[1004]})");
  EXPECT_NO_THROW(result(thunks::AddUsersToConversation(session, id, {"1004"})));
  lose("set-conversation-universe", inIt + R"("universeId":3001})");
  EXPECT_NO_THROW(result(thunks::PinGame(session, id, "3001")));
  lose("remove-from-conversation", inIt + R"("participantUserId":)" + me + "}");
  EXPECT_NO_THROW(result(thunks::RemoveUserFromConversation(session, id, me)));
  EXPECT_FALSE(talk(id));
  expectNoBadNews();
}

TEST_F(LostAnswers, AGroupIsMadeOnce) {
  load();
  site.world.line.setOpen(false);
  lose("start-group-conversation", R"({"participantUserIds":[1002,1003],"title":"Oars"})");
  const ConversationId id =
      result(thunks::CreateConversation(session, {.title = "Oars", .participants = {"1002", "1003"}}));
  EXPECT_EQ(talk(id)->title, "Oars");
  const auto another = thunks::CreateConversation(session, {.title = "No", .participants = {"1002", "1003"}});
  rig.advance(6);
  EXPECT_THROW(result(another), Failure) << "It did not come about";
}

TEST_F(LostAnswers, AMessageHasFailedOnceTheServiceDoesNotHaveIt) {
  load();
  rig.fail("POST", "*/send-message", HttpProblem::TimedOut);
  const auto answer = rig.hold("GET", "*/get-messages*", httpReply(200, "[]"));
  const auto sent = thunks::SendMessage(session, "4006", "Hello?");
  rig.advance(1);
  ASSERT_EQ(talk("4006")->sendingMessages.size(), 1u);
  EXPECT_FALSE(talk("4006")->sendingMessages[0]->failed);
  answer();
  rig.advance(6);
  EXPECT_EQ(result(sent).result, SendingResult::FAILED);

  rig.answer("POST", "*/send-message", 200, "{}");
  (void)thunks::SendMessage(session, "4006", "Anybody?");
  rig.advance(1);
  EXPECT_FALSE(talk("4006")->sendingMessages.last()->failed) << "That was no answer";
  rig.advance(6);
  EXPECT_TRUE(talk("4006")->sendingMessages.last()->failed);
  EXPECT_TRUE(talk("4006")->sendingMessages[0]->failed);
}

TEST_F(LostAnswers, WhatIsRefusedOrLostStaysBelowWhatWasSentBefore) {
  load();
  rig.answer("POST", "*/send-message",
             {httpReply(HttpProblem::TimedOut), httpReply(400, "{}"), httpReply(HttpProblem::TimedOut)});
  for (const char* text : {"Hello?", "Anybody?", "Bye"}) (void)thunks::SendMessage(session, "4006", text);
  rig.advance(1);
  site.world.say(talkThere("4006"), me, "Hello?");  // it is late
  rig.advance(12);
  EXPECT_THAT(lastTexts("4006", 1), ElementsAre("Hello?"));
  ASSERT_EQ(talk("4006")->sendingMessages.size(), 2u);
  for (const Shared<Message>& message : talk("4006")->sendingMessages) {
    EXPECT_TRUE(message->failed);
    EXPECT_GT(timeOf(*message), timeOf(*talk("4006")->messages.last())) << *message->content;
  }
}

// However many say the same: what arrived stands there once, what was lost as not sent, also after a restart.
TEST_F(LostAnswers, AsManyAreNotSentAsWereLost) {
  rig.host().settings.set("AppBridgeStartupController", "true");
  load();
  enum Outcome { Answered, Arrived, Lost };
  for (int mix = 0; mix < 27; ++mix) {
    const Outcome outcomes[] = {Outcome(mix % 3), Outcome(mix / 3 % 3), Outcome(mix / 9)};
    const std::string words = "Hi " + std::to_string(mix);
    for (const Outcome outcome : outcomes) {
      if (outcome != Answered) rig.answer("POST", "*/send-message", {httpReply(HttpProblem::TimedOut)}, 1);
      (void)thunks::SendMessage(session, "4006", words);
      rig.advance(0.1);
      if (outcome == Arrived) site.world.say(talkThere("4006"), me, words);
    }
    const auto expectThemAll = [&] {
      const auto isOne = [&](const Shared<Message>& message) { return message->content == words; };
      const auto lost = std::ranges::count(outcomes, Lost);
      EXPECT_EQ(std::ranges::count_if(talk("4006")->sendingMessages, isOne), lost) << mix;
      EXPECT_EQ(std::ranges::count_if(talk("4006")->messages, isOne), 3 - lost) << mix;
    };
    rig.advance(12);
    expectThemAll();
    restart();
    (void)thunks::GetOlderMessages(session, "4006");
    rig.advance(1);
    expectThemAll();
  }
}

TEST_F(ChatSync, ChangesArriveInTheirOrder) {
  load();
  const auto answer = rig.hold("POST", "*/rename-group-conversation", httpReply(200, R"({"resultType":"Success"})"));
  (void)thunks::RenameGroupConversation(session, "4001", "First");
  (void)thunks::RenameGroupConversation(session, "4001", "Second");
  rig.advance(1);
  EXPECT_EQ(callsOf("rename-group"), 1);
  answer();
  rig.advance(1);
  EXPECT_EQ(callsOf("rename-group"), 2);
}

TEST_F(ChatSync, WhatWasReadIsToldUntilTheServiceHearsIt) {
  load();
  hear("4003", "1004", "One");
  const int unread = valueOf(slices::UnreadConversationCount);
  rig.answer("POST", "*/mark-as-read", {httpReply(503, "")}, 5);
  thunks::MarkConversationAsRead(session, "4003");
  rig.advance(40);
  EXPECT_GT(talkThere("4003").unreadBy(me), 0);
  rig.advance(60);
  EXPECT_EQ(talkThere("4003").unreadBy(me), 0);
  EXPECT_EQ(valueOf(slices::UnreadConversationCount), unread - 1);

  hear("4003", "1004", "Two");
  rig.answer("POST", "*/mark-as-read", 200, "");  // it has nothing to say
  const int before = callsOf("mark-as-read");
  thunks::MarkConversationAsRead(session, "4003");
  rig.advance(60);
  EXPECT_EQ(callsOf("mark-as-read"), before + 1);
}

TEST_F(ChatSync, WhatWasReadOnAnotherDeviceIsReadHereOnceTheCountTells) {
  talkThere("4030").unread[me] = 1;  // too old for the first page
  load();
  ASSERT_TRUE(talk("4002")->hasUnreadMessages);
  talkThere("4002").unread.erase(me);
  rig.answer("GET", "*get-conversations*", {httpReply(500, "")}, 1);
  hear("4003", "1004", "Boo!");
  rig.advance(3);
  EXPECT_FALSE(talk("4002")->hasUnreadMessages);
  EXPECT_TRUE(talk("4003")->hasUnreadMessages);
}

TEST_F(ChatSync, WhatTheServiceHasNotHeardIsToldWhenTheUserIsBack) {
  rig.host().settings.set("AppBridgeStartupController", "true");
  load();
  const int unread = valueOf(slices::UnreadConversationCount);
  hear("4003", "1004", "One");
  rig.answer("POST", "*/mark-as-read", {httpReply(HttpProblem::ConnectFail)}, 1);
  thunks::MarkConversationAsRead(session, "4003");
  rig.step();
  endRequestSession(session);
  thunks::ClearUserSpecificData(store);
  rig.advance(60);
  ASSERT_GT(talkThere("4003").unreadBy(me), 0);

  store.dispatch(actions::SetLocalUserId{me});
  load();
  EXPECT_EQ(talkThere("4003").unreadBy(me), 0);
  EXPECT_FALSE(talk("4003")->hasUnreadMessages);
  EXPECT_EQ(valueOf(slices::UnreadConversationCount), unread);
  EXPECT_EQ(rig.host().storage.get("UntoldChatReads" + me), "");
}

TEST_F(ChatSync, WhoIsTakenOutOfTheOpenConversationHearsOfIt) {
  load();
  store.dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = "4001"}});
  const auto leave = [this](const ConversationId& id) {
    rig.fire("host.event", {"ChatNotifications", "RemovedFromConversation", R"({"ConversationId":)" + id + "}"});
    rig.advance(0.1);
  };
  leave("4004");
  EXPECT_FALSE(valueOf(slices::Toast));
  leave("4001");
  ASSERT_TRUE(valueOf(slices::Toast));
  EXPECT_EQ(valueOf(slices::Toast)->id, ToastIDs::REMOVED_FROM_CONVERSATION);
}

TEST_F(ChatSync, WhatArrivedBeforeARestartWasSent) {
  const std::string hi = R"({"since":0,"messageType":"PlainText","content":"Hi","sent":-1})";
  rig.host().storage.set("UnsentChatMessages" + me, R"({"4006":[)" + hi + "," + hi + "]}");
  site.world.line.setOpen(false);
  for (int i = 0; i < 2; ++i) {
    site.world.say(talkThere("4006"), me, "Hi");
    rig.advance(1);
  }
  load();
  (void)thunks::GetOlderMessages(session, "4006");
  rig.advance(1);
  EXPECT_TRUE(talk("4006")->sendingMessages.empty());
}

// The service's clock tells which is older: the device's may be wrong.
TEST_F(LostAnswers, WhatIsLostBeforeTheMessagesAreThereIsNotTakenForAnOldOne) {
  const std::string old = R"([{"since":0,"messageType":"PlainText","content":"Old","sent":-9000,"wasRefused":true}])";
  rig.host().storage.set("UnsentChatMessages" + me,
                         R"({"4003":)" + old + R"(,"4006":)" + old + R"(,"4007":)" + old + "}");
  const std::pair<ConversationId, double> clocks[] = {{"4003", -3600}, {"4006", 0}, {"4007", 3600}};
  site.world.line.setOpen(false);
  for (const auto& [id, ahead] : clocks) site.world.say(talkThere(id), me, "Ok");
  rig.fail("GET", "*/multi-get-latest-messages*", HttpProblem::TimedOut);
  rig.fail("POST", "*/send-message", HttpProblem::TimedOut);
  load();
  for (const auto& [id, ahead] : clocks) {
    site.world.say(talkThere(id), me, "Yes");
    const std::string url = "https://chat.kivora.example/v2/get-messages?conversationId=" + id;
    rig.answer("GET", url + "*", {site.answerAs(me, {.method = "GET", .url = url, .authenticated = true})->reply});
    const double begun = engine::now() + ahead;
    rig.setWallTime(begun);
    for (const char* text : {"Ok", "Yes"}) (void)thunks::SendMessage(session, id, text);  // only the second arrives
    rig.advance(20);
    rig.setWallTime(engine::now());
    EXPECT_THAT(lastTexts(id, 2), ElementsAre("Ok", "Yes"));
    ASSERT_EQ(talk(id)->sendingMessages.size(), 2u) << ahead;
    const Shared<Message> unsent = talk(id)->sendingMessages.last();
    EXPECT_EQ(unsent->content, "Ok") << ahead;
    EXPECT_GT(timeOf(*unsent), timeOf(*talk(id)->messages[talk(id)->messages.size() - 2])) << "It was sent later";
    EXPECT_GE(timeOf(*unsent), begun) << "Nobody reads that it was said long ago";
  }
}

TEST_F(ChatSync, WhatWasNotSentIsForgottenAfterAWeek) {
  const std::string key = "UnsentChatMessages" + me;
  rig.host().storage.set(key, R"({"9999":[{"since":-604801,"content":"To a conversation that never comes back"}]})");
  load();
  EXPECT_EQ(rig.host().storage.get(key), "");
}

TEST_F(ChatSync, WhatALogOutOvertakesEndsThere) {
  rig.host().settings.set("AppBridgeStartupController", "true");
  const auto leave = [this] {
    endRequestSession(session);
    thunks::ClearUserSpecificData(store);
    rig.advance(60);
    EXPECT_FALSE(valueOf(slices::AppLoaded));
    EXPECT_TRUE(valueOf(slices::Alerts).empty());
    EXPECT_FALSE(valueOf(slices::Toast));
  };
  load();
  (void)thunks::RemoveUserFromConversation(session, "4001", "1002");
  (void)thunks::RenameGroupConversation(session, "4001", "Lamp Crew");
  (void)thunks::PinGame(session, "4001", "3001");
  (void)thunks::UnpinGame(session, "4003");
  leave();

  std::erase_if(site.world.conversations, [](const auto& entry) { return entry.first > "4010"; });
  store.dispatch(actions::SetLocalUserId{me});
  const int before = callsOf("/friends");
  (void)thunks::FetchChatData(session);
  while (callsOf("/friends") == before) rig.step();
  leave();
}

TEST_F(ChatSync, WhatOneUserHasReadTheNextHasNot) {
  rig.host().settings.set("AppBridgeStartupController", "true");
  load();
  const auto answer = rig.hold("POST", "*/send-message", httpReply(200, "{}"));
  (void)thunks::SendMessage(session, "4002", "From here");
  hear("4002", me, "From another device");
  endRequestSession(session);
  thunks::ClearUserSpecificData(store);
  site.world.userId = "1003";
  store.dispatch(actions::SetLocalUserId{"1003"});
  load();
  ASSERT_THAT(lastTexts("4002", 1), ElementsAre("From another device"));
  EXPECT_FALSE(talk("4002")->messages.last()->read);
  answer();
  rig.advance(1);
  EXPECT_FALSE(talk("4002")->messages.last()->read);
}

TEST_F(ChatSync, WhatIsWrittenToWhoeverHasLeftIsNothingForTheNextOne) {
  load();
  endRequestSession(session);
  thunks::ClearUserSpecificData(store);  // the site has not heard of it
  hear("4002", "1003", "A secret");
  EXPECT_TRUE(valueOf(slices::Conversations).empty());
}

TEST_F(ChatSync, AConversationThatIsAskedForOpensOnceSomebodyIsSignedIn) {
  store.dispatch(actions::SetLocalUserId{});
  rig.fire("host.event", {"AppShellNotifications", "StartConversationWithId", "4002"});
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store.state()), "");
  store.dispatch(actions::SetLocalUserId{me});
  rig.advance(1);
  EXPECT_EQ(activeConversationId(store.state()), "4002");
}

TEST_F(ChatSync, TheGamePlayedLastIsKnown) {
  result(thunks::GetMostRecentlyPlayedGames(session));
  EXPECT_FALSE(valueOf(slices::MostRecentlyPlayedGames).playableGamePlaceId.empty());
  EXPECT_EQ(callsOf("games/list?model.sortToken="), 1);
}

TEST_F(ChatSync, APinnedGameComesFromTheService) {
  load();
  result(thunks::PinGame(session, "4003", "3001"));
  EXPECT_EQ(talk("4003")->pinnedGame.universeId, "3001");
  result(thunks::PinGame(session, "4003", "3001"));
  EXPECT_EQ(valueOf(slices::Toast)->id, ToastIDs::PIN_PINNED_GAME);
  result(thunks::UnpinGame(session, "4003"));
  EXPECT_EQ(talk("4003")->pinnedGame, PinnedGame());
}

TEST_F(ChatSync, TheGameThatIsPinnedLastStaysPinned) {
  load();
  const auto wish = [this](std::initializer_list<UniverseId> games) {
    for (const UniverseId& game : games)
      (void)(game.empty() ? thunks::UnpinGame(session, "4003") : thunks::PinGame(session, "4003", game));
    rig.advance(1);
    return talk("4003")->pinnedGame.universeId;
  };
  EXPECT_EQ(wish({"3001", "3002"}), "3002");
  EXPECT_EQ(wish({"3001", "3002"}), "3002") << "It was pinned before, too";
  EXPECT_EQ(wish({"", "3001", ""}), "");
  const int before = callsOf("set-conversation-universe");
  wish({"3001", "3001"});
  EXPECT_EQ(callsOf("set-conversation-universe"), before + 1) << "Tapped twice";
}

TEST_F(ChatSync, FewConversationsAreThereBeforeAnybodySaysWhereTheFriendsAre) {
  std::erase_if(site.world.conversations, [](const auto& entry) { return entry.first > "4010"; });
  const auto release = rig.hold("POST", "*presence/users", httpReply(200, "{}"));
  (void)thunks::FetchChatData(session);
  rig.advance(1);
  EXPECT_TRUE(valueOf(slices::AppLoaded));
}

}  // namespace
}  // namespace chat
