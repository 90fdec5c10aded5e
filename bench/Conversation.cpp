/*
 * Measures frames of a long chat thread while it is scrolled and while messages arrive. LongThread
 * fills the store with people, a conversation and its messages, shows the list through a Rig and
 * gives it three seconds to settle. Each loop then makes one change, steps one frame and keeps the
 * longest time, which is reported beside the library's average.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "bench/secondsWorked.h"
#include "chat/conversation/MessageList.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "common/account/actions.h"
#include "common/http/Url.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Background.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using namespace vuxel;

struct ThreadProps {
  Shared<chat::Conversation> conversation = {};
  bool operator==(const ThreadProps&) const = default;
};
struct Thread : Component<ThreadProps> {
  static void mapState(const kelta::State& store, Props& props) {
    props.conversation = store[chat::slices::Conversations].get("1");
  }
  Element render() override {
    return Frame({Size = WHOLE}, {{"List", make<chat::MessageList>({.conversation = props.conversation})}});
  }
};

// A group's thread of 5,000 messages, every tenth with the link to a game.
class LongThread {
 public:
  LongThread() {
    const UserId me = _site.world.userId;
    _people = _site.world.people.at(me).friends;
    // Four friends and the user make five senders. A shorter list of friends would be padded with
    // default ids here.
    _people.resize(4);
    _people.push_back(me);
    for (const auto& [id, game] : _site.world.games) _places.push_back(game.placeId);
    around.store.dispatch(actions::SetLocalUserId{me});
    around.store.dispatch(actions::SetFormFactor{FormFactor::COMPACT});
    std::vector<chat::Message> messages;
    for (int i = 0; i < 5000; ++i) messages.push_back(next());
    around.store.dispatch(chat::actions::ReceivedConversation{chat::Conversation{.id = "1", .participants = _people}});
    around.store.dispatch(chat::actions::ReceivedMessages{.conversationId = "1", .messages = std::move(messages)});
    around.show(make<Thread>({}));
    rig.advance(3);
    // Set after the opening seconds, so the measured frames do not wait for background work.
    engine::local<engine::BackgroundOptions>().isAwaited = false;
  }
  // Picks sender and link by remainder, so _people and _places must be filled before the first
  // call.
  chat::Message next() {
    const int number = ++_count;
    std::string words = "Message " + std::to_string(number);
    // Gives 0 to 22 pieces, so that messages differ in height. Message 1 gets seven, the one at i
    // = 5 a rocket; message 23 gets none.
    for (int i = number * 7 % 23; i > 0; --i) words += i % 5 == 0 ? " 🚀" : " and more";
    if (number % 10 == 0) words += " https://www." + Url().DOMAIN + "games/" + _places[number % _places.size()];
    return {.id = std::to_string(number),
            .conversationId = "1",
            .senderTargetId = _people[number / 3 % _people.size()],
            .senderType = "User",
            .sent = DateTime::fromUnixTimestamp(1.7e9 + number * 40 + number / 12 * 1000),
            .previousMessageId = "",
            .messageType = std::string(chat::MessageTypes::PlainText),
            .content = words};
  }

 private:
  site::Site _site;
  std::vector<UserId> _people;
  std::vector<PlaceId> _places;
  int _count = 0;

 public:
  // Members are initialised in the order they are declared, so _site has to stand above rig, which
  // takes its responder.
  Rig rig{{.viewport = {375, 812}, .scale = 3, .draws = true, .site = _site.responder()}};
  Surroundings around;
};

void fling(benchmark::State& state) {
  LongThread thread;
  Object& list = thread.rig.find("List");
  double speed = -60, longest = 0;
  for (auto _ : state) {
    const double place = list.get(CanvasPosition).y, before = secondsWorked();
    list.set(CanvasPosition = Vector2{0, place + speed});
    // An unchanged position means the end is reached, so the next frame goes the other way.
    if (list.get(CanvasPosition).y == place) speed = -speed;
    thread.rig.step();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}
BENCHMARK(fling)->Name("Scroll/conversation")->Unit(benchmark::kMillisecond)->Iterations(6000);

void arrive(benchmark::State& state) {
  LongThread thread;
  double longest = 0;
  for (auto _ : state) {
    const double before = secondsWorked();
    thread.around.store.dispatch(chat::actions::ReceivedMessages{.conversationId = "1", .messages = {thread.next()}});
    thread.rig.step();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}
// The fixed count keeps the thread's growth the same in every run: messages 5001 to 5060, six of
// them with links.
BENCHMARK(arrive)->Name("Scroll/conversation/incoming")->Unit(benchmark::kMillisecond)->Iterations(60);

}  // namespace
