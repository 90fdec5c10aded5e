#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/ChatEventReceiver.h"
#include "chat/sync/thunks.h"
#include "common/account/actions.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/http/Networking.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"
#include "site/Site.h"

namespace chat {
namespace {

// A person writes while the connection does what it likes.
class NothingLost : public testing::TestWithParam<int> {
 protected:
  struct Program {
    Networking networking;
    kelta::Store store;
    Session session{store, networking};
    ChatEventReceiver events{session};
  };
  enum class Weather { Fine, Slow, Away, LosesRequests, LosesReplies };

  NothingLost() {
    std::swap(site.world.conversations.at(GROUP).people[0], site.world.conversations.at(GROUP).people[1]);
    signIn("1001");
  }

  std::optional<engine::WebAnswer> pass(const engine::WebRequest& request) {
    if (weather == Weather::Away) return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
    if (weather == Weather::LosesRequests) return engine::WebAnswer{httpReply(HttpProblem::TimedOut), {}, 3};
    auto answer = site.answer(request);
    if (!answer) return answer;
    if (weather == Weather::LosesReplies) answer->reply = httpReply(HttpProblem::TimedOut);
    if (weather != Weather::Fine) answer->delay = 4 * chance();  // so that they overtake each other
    return answer;
  }

  void open() {
    program = std::make_unique<Program>();
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    program->store.dispatch(actions::SetLocalUserId{site.world.userId});
    (void)thunks::FetchChatData(program->session);
  }
  void signIn(const UserId& userId) {
    site.world.userId = userId;
    open();
  }
  void signOut() {  // what it leaves goes on
    endRequestSession(program->session);
    thunks::ClearUserSpecificData(program->store);
  }
  void signInAgain(const UserId& userId) {
    signOut();
    EXPECT_TRUE(program->store.state()[slices::Conversations].empty());
    site.world.userId = userId;
    rig.host().players.local.set(engine::LocalPlayer{.id = userId});
    program->store.dispatch(actions::SetLocalUserId{userId});
    (void)thunks::FetchChatData(program->session);
  }
  Shared<Conversation> talk() const { return program->store.state()[slices::Conversations].get(TALK); }

  void write() {
    if (!talk()) return;  // nobody can write into what is not there
    written.push_back("Number " + std::to_string(written.size()));
    (void)thunks::SendMessage(program->session, TALK, written.back());
  }
  void hear() {
    const ConversationId& id = chance() < 0.5 ? TALK : OTHER_TALK;
    site.world.say(site.world.conversations.at(id), id == TALK ? "1003" : "1004",
                   "Answer " + std::to_string(++answers));
  }
  // The owner of a group takes people in and out, the user too, and pins games.
  void rule() {
    const char* const game = chance() < 0.5 ? "3001" : "3002";
    const char* const who = chance() < 0.5 ? "1001" : "1007";
    const auto order = [&](const std::string& call, const std::string& what) {
      (void)site.answerAs("1002", {.method = "POST",
                                   .url = "https://chat.kivora.example/v2/" + call,
                                   .body = R"({"conversationId":)" + GROUP + "," + what + "}",
                                   .authenticated = true});
    };
    if (chance() < 0.5) return order("set-conversation-universe", R"("universeId":)" + std::string(game));
    if (site.world.conversations.at(GROUP).holds(who))
      return order("remove-from-conversation", R"("participantUserId":)" + std::string(who));
    order("add-to-conversation", R"("participantUserIds":[)" + std::string(who) + "]");
  }

  void live() {
    const double what = 100 * chance();
    if (what < 45) {
      write();
    } else if (what < 55) {
      hear();
    } else if (what < 60) {
      rule();
    } else if (what < 63) {
      thunks::MarkConversationAsRead(program->session, OTHER_TALK);
    } else if (what < 75) {
      weather = static_cast<Weather>(static_cast<int>(5 * chance()));
    } else if (what < 85) {
      site.world.line.setOpen(chance() < 0.5);
    } else if (what < 88) {
      open();
    } else if (what < 91) {
      signInAgain("1003");
      rig.advance(2 * chance());
      for (const auto& [id, conversation] : ConversationMap(program->store.state()[slices::Conversations]))
        EXPECT_TRUE(conversation->sendingMessages.empty());
      signInAgain("1001");
    }
    rig.advance(2 * chance());
  }
  void calmDown() {
    weather = Weather::Fine;
    rig.advance(120);
    site.world.line.setOpen(false);
    site.world.line.setOpen(true);
    rig.advance(30);
    (void)thunks::FetchChatData(program->session);
    rig.advance(10);
    while (!talk()->fetchedOldestMessage) {
      (void)thunks::GetOlderMessages(program->session, TALK);
      rig.advance(5);
    }
  }

  // All that is known is as the service has it.
  void compare() const {
    const kelta::State state = program->store.state();
    int unread = 0;
    for (const auto& [id, there] : site.world.conversations) {
      const bool isMember = there.holds("1001");
      const Shared<Conversation> here = state[slices::Conversations].get(id);
      unread += isMember && there.unreadBy("1001") > 0 ? 1 : 0;
      if (!isMember) EXPECT_FALSE(here) << id;
      if (!here || !isMember) continue;
      EXPECT_EQ(here->hasUnreadMessages, there.unreadBy("1001") > 0) << id;
      EXPECT_THAT(here->participants, testing::UnorderedElementsAreArray(there.people)) << id;
      EXPECT_EQ(here->pinnedGame.universeId, there.pinnedGame) << id;
    }
    EXPECT_EQ(state[slices::UnreadConversationCount], unread);
  }

  double chance() { return std::uniform_real_distribution(0.0, 1.0)(_dice); }

  const ConversationId TALK = "4002", OTHER_TALK = "4003", GROUP = "4001";
  std::vector<std::string> written;
  int answers = 0;
  Weather weather = Weather::Fine;
  site::Site site;
  Rig rig{{.settings = {{"AppBridgeStartupController", "true"}},
           .site = [this](const engine::WebRequest& request) { return pass(request); }}};
  std::unique_ptr<Program> program;

 private:
  std::mt19937 _dice{static_cast<unsigned>(GetParam())};
};

TEST_P(NothingLost, NothingDoubled) {
  rig.advance(3);
  for (int i = 0; i < 60; ++i) live();
  calmDown();
  compare();

  std::vector<std::string> shown, there, unsent;
  for (const Shared<Message>& message : talk()->messages) shown.push_back(message->id);
  for (const site::Message& message : site.world.conversations.at(TALK).messages) there.push_back(message.id);
  EXPECT_EQ(shown, there);

  for (const Shared<Message>& message : talk()->sendingMessages) {
    EXPECT_TRUE(message->failed);
    unsent.push_back(*message->content);
  }
  for (const std::string& text : written) {
    const auto isIt = [&](const Shared<Message>& message) { return message->content == text; };
    const auto arrived = std::count_if(talk()->messages.begin(), talk()->messages.end(), isIt);
    EXPECT_EQ(arrived + std::count(unsent.begin(), unsent.end(), text), 1) << text;
  }
}

INSTANTIATE_TEST_SUITE_P(Seeds, NothingLost, testing::Range(1, 21));

}  // namespace
}  // namespace chat
