#include <gtest/gtest.h>

#include "chat/conversation/ChatInputBar.h"
#include "chat/conversation/MessageList.h"
#include "chat/conversation/Thread.h"
#include "chat/conversation/gameLinks.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "common/account/actions.h"
#include "common/http/Url.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/actions.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "packages/vuxel/Binding.h"
#include "site/Site.h"

namespace {

using namespace vuxel;
using namespace chat;

constexpr double START = 1798000000;

// "10 mira: Hello" is sent 10 s after the start.
Message message(const std::string& id, const UserId& sender, double time, const std::string& content) {
  return {.id = id,
          .conversationId = "1",
          .senderTargetId = sender,
          .senderType = "User",
          .sent = DateTime::fromUnixTimestamp(START + time),
          .previousMessageId = "",
          .messageType = std::string(MessageTypes::PlainText),
          .content = content};
}

TEST(Thread, BreaksAtPausesSendersAndGaps) {
  Rig rig;
  rig.setWallTime(START + 610);
  Conversation conversation{.messages = {message("a", "1", 0, ""), message("b", "1", 300, ""),
                                         message("c", "1", 601, ""), message("d", "2", 602, "")}};
  Message failed = message("failed", "1", 601.001, ""), sending = message("sending", "2", 601.002, "");
  failed.order = 1;
  failed.failed = true;
  sending.order = 2;
  conversation.sendingMessages = {failed, sending};
  Message newest = message("c", "1", 601, "");
  newest.previousMessageId.reset();
  conversation.messages = conversation.messages.set(share(newest));
  std::string marks;
  for (const ThreadEntry& entry : threadOf(conversation)) {
    marks += (entry.isAfterGap ? "..." : "") + entry.message->id;
    marks += entry.isAfterPause ? "|" : entry.isFirst ? ">" : "-";
  }
  EXPECT_EQ(marks, "a|b-...c|failed-d>sending-");
}

TEST(GameLinks, AreCutOutWithTheirWords) {
  Rig rig;
  std::string site = Url().DOMAIN;  // ends in "/"
  const auto spelled = [&](std::string text) {
    for (std::size_t at; (at = text.find('@')) != std::string::npos;) text.replace(at, 1, site);
    return text;
  };
  const auto cut = [](const std::string& text) {
    std::string parts;
    for (const MessagePart& part : splitAtGameLinks(text)) {
      parts += part.isGame() ? "<" + part.placeId + ">" : "[" + part.text + "]";
    }
    return parts;
  };
  const std::pair<const char*, const char*> cases[] = {{"https://www.@games/123/My-Game", "<123>"},
                                                       {"HTTP://WEB.@GAMES/123", "<123>"},
                                                       {"come to @games/5/ now", "[come to ]<5>[ now]"},
                                                       {"@games/1 or https://@games/2?a=b", "<1>[ or ]<2>"},
                                                       {"*@games/7* \n", "[*]<7>[* \n]"},
                                                       {"all of @games at 5", "[all of @games at 5]"},
                                                       {"@games and @games/5", "[@games and ]<5>"},
                                                       {"@users/5/profile", "[@users/5/profile]"},
                                                       {"@games/none", "[@games/none]"},
                                                       {"", ""}};
  for (const auto& [text, parts] : cases) EXPECT_EQ(cut(spelled(text)), spelled(parts)) << text;
}

struct TalkProps {
  Shared<Conversation> conversation = {};
  bool operator==(const TalkProps&) const = default;
};

// The list and the bar as a screen has them.
struct Talk : Component<TalkProps> {
  static void mapState(const kelta::State& store, Props& props) {
    props.conversation = store[chat::slices::Conversations].get("1");
  }
  Element render() override {
    const auto rest = [](double height) { return Length2(WHOLE, WHOLE - height); };
    const auto take = [this](Object& box) { _below.set(box.get(SizeOnScreen).y); };
    const auto send = [](const std::string& text) { sent.push_back(text); };
    const Element list = make<MessageList>({.conversation = props.conversation, .loadOlder = [] { ++loads; }});
    return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault},
                 {{"List", Frame({Size = _below.map(rest)}, {{"List", list}})},
                  {"Below", Column({changed(SizeOnScreen) = take, At = {0, WHOLE}},
                                   {{"Bar", make<ChatInputBar>({.onSend = send, .onGames = [] { ++games; }})}})}});
  }
  Binding<double> _below{0};
  inline static std::vector<std::string> sent;
  inline static int loads, games;
};

class ConversationTest : public testing::Test {
 protected:
  ConversationTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = me});
    around.store.dispatch(::actions::SetLocalUserId{me});
    around.store.dispatch(::actions::SetScreenSize{{375, 812}});
    around.store.dispatch(::actions::SetFormFactor{FormFactor::COMPACT});
    Talk::sent.clear();
    Talk::loads = Talk::games = 0;
  }
  void show(std::vector<Message> messages, SendingMessages sending = {}) {
    around.store.dispatch(chat::actions::ReceivedConversation{
        Conversation{.id = "1",
                     .conversationType = std::string(Conversation::ONE_TO_ONE_CONVERSATION),
                     .participants = {me, mira},
                     .sendingMessages = std::move(sending)}});
    receive(std::move(messages));
    around.show(make<Talk>({}));
    rig.advance(0.2);
  }
  void receive(std::vector<Message> messages) {
    around.store.dispatch(chat::actions::ReceivedMessages{.conversationId = "1", .messages = std::move(messages)});
    rig.step();
  }
  double bottomOf(const char* text) {
    const ObjectRef label = rig.findText(text);
    return label ? label->get(PositionOnScreen).y + label->get(SizeOnScreen).y : -1;
  }

  site::Site site;
  const UserId me = site.world.userId, mira = site.world.people.at(me).friends.at(0);
  Rig rig{{.viewport = {375, 812}, .scale = 2, .site = site.responder()}};
  Surroundings around;
};

TEST_F(ConversationTest, ShowsWhatPeopleSay) {
  (void)::thunks::ApiFetchUsersFriends(around.session, me, {});
  Message failed = message("failed", me, 1001, "This one did not get out");
  failed.failed = true;
  Message moderated = message("moderated", me, 1002, "Bad words");
  moderated.moderated = true;
  const auto& [universe, game] = *site.world.games.begin();
  Message shared = message("shared", me, 1000, "");
  shared.messageType = MessageTypes::Link;
  shared.gameLink = universe;
  Message odd = message("odd", mira, 1000.5, "");
  odd.messageType = "Hologram";
  const std::string link = "https://www." + Url().DOMAIN + "games/" + game.placeId + "/x";
  show({message("a", mira, 0, "Did you see the new map? It is huge, and I found a secret door in the castle."),
        message("b", me, 40, "No, where?"), message("c", mira, 60, "Here: " + link + " let's go"), shared, odd},
       {failed, moderated});
  rig.advance(3);
  rig.picture("conversation.png");
  for (const char* const shown :
       {"No, where?", "Here: ", " let's go", "### #####", "This message was moderated and not sent.",
        "This message can't be shown here. Update the app to see it."}) {
    EXPECT_TRUE(rig.findText(shown)) << shown;
  }
  rig.tap(*rig.findText("Play"));
  rig.advance(0.2);
  ASSERT_EQ(rig.broadcasts().size(), 1u);
  EXPECT_NE(rig.broadcasts()[0].payload.find(game.placeId), std::string::npos);
}

TEST_F(ConversationTest, AGameWithoutAPictureCanBePlayed) {
  const auto& [universe, game] = *site.world.games.begin();
  Message shared = message("shared", mira, 0, "");
  shared.messageType = MessageTypes::Link;
  shared.gameLink = universe;
  const auto answer =
      rig.hold("GET", "*v1/games/icons*",
               httpReply(200, R"({"data":[{"targetId":)" + universe + R"(,"state":"Blocked","imageUrl":null}]})"));
  show({shared});
  rig.advance(1);
  EXPECT_NO_THROW(rig.find("Cover/Sign"));
  rig.tap(rig.find("Card/Content/Button"));
  rig.advance(0.1);
  EXPECT_TRUE(rig.broadcasts().empty()) << "Nobody starts what they do not see";
  answer();
  rig.advance(1);
  EXPECT_THROW(rig.find("Cover/Sign"), Failure);
  rig.tap(*rig.findText("Play"));
  rig.advance(0.1);
  EXPECT_EQ(rig.broadcasts().size(), 1u);
}

TEST_F(ConversationTest, AGameThatIsGoneIsCalledSo) {
  Message shared = message("shared", mira, 0, "");
  shared.messageType = MessageTypes::Link;
  shared.gameLink = "3999";
  show({shared});
  rig.advance(1);
  EXPECT_TRUE(rig.findText("This game can't be found."));
}

TEST_F(ConversationTest, TheNextDayItsClockTimesNameTheDay) {
  rig.setWallTime(DateTime(2026, 12, 23, 23, 59).GetUnixTimestamp());
  show({message("a", mira, 0, "Hello")});
  EXPECT_TRUE(rig.findText("4:26 AM"));
  rig.advance(70, 10);
  EXPECT_TRUE(rig.findText("Wed | 4:26 AM"));
  rig.setZone("Asia/Tokyo");
  rig.advance(60, 10);
  EXPECT_TRUE(rig.findText("Wed | 1:26 PM"));
}

TEST_F(ConversationTest, StaysAtItsEndOrWhereTheReaderIs) {
  std::vector<Message> messages;
  for (int i = 0; i < 60; ++i)
    messages.push_back(message("m" + std::to_string(i), mira, i, "Number " + std::to_string(i)));
  show(messages);
  const double end = bottomOf("Number 59");
  EXPECT_GT(end, 700);
  receive({message("n", mira, 100, "New")});
  EXPECT_EQ(bottomOf("New"), end);

  Object& list = rig.find("List/List");
  list.set(CanvasPosition = list.get(CanvasPosition) - Vector2{0, 500});
  rig.step();
  const double place = bottomOf("Number 40");
  receive({message("o", mira, 200, "Newer")});
  EXPECT_EQ(bottomOf("Number 40"), place);
  Message own = message("s", me, 201, "Mine");
  own.order = 1;
  around.store.dispatch(chat::actions::SendingMessage{own});
  rig.step();
  EXPECT_EQ(bottomOf("Mine"), end);
}

TEST_F(ConversationTest, OlderMessagesLeaveTheReaderInPlace) {
  std::vector<Message> messages;
  for (int i = 0; i < 60; ++i) {
    messages.push_back(message("m" + std::to_string(i), mira, i, "Number " + std::to_string(i)));
  }
  show({messages.begin() + 30, messages.end()});
  Object& list = rig.find("List/List");
  for (int i = 0; i < 5; ++i) {
    list.set(CanvasPosition = Vector2{0, 0});
    rig.step();
  }
  const double place = bottomOf("Number 31");
  ASSERT_GT(place, 0);
  ASSERT_GT(Talk::loads, 0);
  receive({messages.begin(), messages.begin() + 30});
  EXPECT_EQ(bottomOf("Number 31"), place);
  EXPECT_TRUE(rig.findText("Number 29"));
}

TEST_F(ConversationTest, NothingMovesWhenWhatSomebodyTypesArrives) {
  std::vector<Message> messages;
  for (int i = 0; i < 30; ++i)
    messages.push_back(message("m" + std::to_string(i), me, i, "Number " + std::to_string(i)));
  show(messages);
  for (const char* const text : {"An answer", "One more"}) {
    around.store.dispatch(chat::actions::SetUserTyping{"1", mira, true});
    rig.step();
    const double place = bottomOf("Number 29");
    receive({message(text, mira, 100, text)});
    EXPECT_EQ(bottomOf("Number 29"), place) << text;
  }
}

TEST_F(ConversationTest, WhoMayNotWriteIsToldSo) {
  const auto send = [](const std::string& text) { Talk::sent.push_back(text); };
  around.show(make<ChatInputBar>({.draft = "Hello", .isEnabled = false, .onSend = send}));
  rig.advance(0.2);
  rig.key(KeyCode::Return);
  rig.step();
  EXPECT_TRUE(rig.findText("You don't have permission to send messages in this channel."));
  EXPECT_FALSE(rig.findText("Hello"));
  EXPECT_TRUE(Talk::sent.empty());
}

TEST_F(ConversationTest, ReturnSendsAndShiftBeginsALine) {
  show({message("a", mira, 0, "Hi")});
  Object& box = rig.find("Field/Input");
  rig.focus(box);
  rig.type("  first");
  rig.step();
  rig.key(KeyCode::Shift, true);
  rig.key(KeyCode::Return);
  rig.key(KeyCode::Shift, false);
  rig.type("second ");
  rig.key(KeyCode::Left);
  rig.step();
  const double high = box.get(SizeOnScreen).y;
  rig.key(KeyCode::Return);
  rig.step();
  EXPECT_EQ(Talk::sent, std::vector<std::string>{"first\nsecond"});
  EXPECT_EQ(box.get(Text), "");
  EXPECT_LT(box.get(SizeOnScreen).y, high);

  rig.key(KeyCode::Return);
  rig.type(std::string(161, 'x'));
  rig.key(KeyCode::Return);
  rig.step();
  EXPECT_EQ(Talk::sent.size(), 1u);
  EXPECT_EQ(box.get(Text).size(), 161u);
  rig.key(KeyCode::Backspace);
  rig.step();
  rig.tap(rig.find("Bar/Send"));
  rig.step();
  EXPECT_EQ(Talk::sent.size(), 2u);
  EXPECT_TRUE(box.get(IsFocused));  // for the next one
  rig.tap(rig.find("Bar/Games"));   // a double tap opens nothing
  rig.step();
  EXPECT_EQ(Talk::games, 0);
  rig.type("ha");
  rig.step();
  rig.tap(rig.find("Bar/Send"));  // what was typed meanwhile is meant
  rig.step();
  EXPECT_EQ(Talk::sent.size(), 3u);
  rig.advance(1);
  rig.tap(rig.find("Bar/Games"));
  rig.step();
  EXPECT_EQ(Talk::games, 1);
}

}  // namespace
