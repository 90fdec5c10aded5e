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

  NothingLost() { signIn("1001"); }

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
  void hear() { site.world.say(site.world.conversations.at(TALK), "1003", "Answer " + std::to_string(++answers)); }

  void live() {
    const double what = 100 * chance();
    if (what < 45) {
      write();
    } else if (what < 60) {
      hear();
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

  double chance() { return std::uniform_real_distribution(0.0, 1.0)(_dice); }

  const ConversationId TALK = "4002";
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
