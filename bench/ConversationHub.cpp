/*
 * Measures frames of the chat hub with a thousand conversations, while it is scrolled and while
 * messages reorder it. Hub puts the screen, the users and the conversations into the store, one
 * message in each, then marks the app as loaded and shows the screens. Each loop makes one change,
 * steps one frame and keeps the longest time.
 */
#include <benchmark/benchmark.h>

#include "bench/secondsWorked.h"
#include "chat/records/actions.h"
#include "chat/screens/ChatScreens.h"
#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/actions.h"
#include "engine/Background.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

constexpr int CONVERSATIONS = 1000;

struct Hub {
  explicit Hub(Vector2 size) {
    around.store.dispatch(::actions::SetScreenSize{size});
    around.store.dispatch(::actions::SetFormFactor{formFactorOf(size, false)});
    around.store.dispatch(::actions::SetLocalUserId{site.world.userId});
    std::map<UserId, Shared<User>> users;
    for (const auto& [id, person] : site.world.people) users[id] = share(User::fromData(id, person.name, true));
    people.reserve(users.size());
    // The ids are copied out before the map is moved into the action below. add() needs them,
    // since it divides by the size of people.
    for (const auto& [id, user] : users) people.push_back(id);
    around.store.dispatch(::actions::AddUsers{std::move(users)});
    for (int i = 0; i < CONVERSATIONS; ++i) add(i);
    around.store.dispatch(chat::actions::SetAppLoaded{true});
    around.show(vuxel::make<chat::ChatScreens>({.isVisible = true}));
    rig.advance(3);
    engine::local<engine::BackgroundOptions>().isAwaited = false;
  }

  void add(int number) {
    // Takes neighbours from the list, wrapping at its end: conversation 5 gets indices 36, 37 and
    // 38, and conversation 6 starts at 43.
    const auto person = [&](int way) { return people[static_cast<std::size_t>(number * 7 + way) % people.size()]; };
    // Numbers 0, 3, 6 and so on become groups of four, 334 of the 1000; the others have two
    // participants.
    const bool isGroup = number % 3 == 0;
    std::vector<UserId> participants = {site.world.userId, person(1)};
    if (isGroup) participants.insert(participants.end(), {person(2), person(3)});
    around.store.dispatch(chat::actions::ReceivedConversation{
        {.id = std::to_string(number),
         .title = "Conversation " + std::to_string(number),
         .conversationType = std::string(isGroup ? chat::Conversation::MULTI_USER_CONVERSATION
                                                 : chat::Conversation::ONE_TO_ONE_CONVERSATION),
         .participants = std::move(participants)}});
    say(number);
  }
  // One counter serves all conversations, so every message has its own id and is a second newer
  // than the one before. That makes the conversation spoken in last the newest: after the
  // constructor it is number 999, and the first measured message has id 1001.
  void say(int number) {
    const std::string id = std::to_string(++messages);
    around.store.dispatch(
        chat::actions::ReceivedMessages{std::to_string(number),
                                        {{.id = id,
                                          .sent = DateTime::fromUnixTimestamp(1'790'000'000 + messages),
                                          .messageType = std::string(chat::MessageTypes::PlainText),
                                          .content = "This is what was said as number " + id}},
                                        true});
  }

  // Declared before rig, which takes its responder while being initialised.
  site::Site site;
  Rig rig{{.viewport = {375, 812}, .scale = 3, .draws = true, .site = site.responder()}};
  Surroundings around;
  std::vector<UserId> people;
  int messages = 0;
};

// The hub is flung through, up and down, with its pictures coming as they are seen.
void fling(benchmark::State& state) {
  Hub hub({375, 812});
  Object& column = hub.rig.find("Scroller/Column");
  double speed = 60, longest = 0;
  for (auto _ : state) {
    const double place = column.get(CanvasPosition).y, before = secondsWorked();
    column.set(CanvasPosition = Vector2{0, place + speed});
    // The column did not move, so it is at its end and turns round.
    if (column.get(CanvasPosition).y == place) speed = -speed;
    hub.rig.step();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}
BENCHMARK(fling)->Name("Hub/1000/fling")->Unit(benchmark::kMillisecond)->Iterations(600);

// A conversation far below gets a message and comes to the top.
void message(benchmark::State& state) {
  Hub hub({375, 812});
  double longest = 0;
  int next = 0;
  for (auto _ : state) {
    const double before = secondsWorked();
    // 371 and 1000 share no factor, so no conversation comes twice within 1000 rounds. The order
    // is 371, 742, 113 and so on, and the 300 iterations reach 300 different ones.
    hub.say(next = (next + 371) % CONVERSATIONS);
    hub.rig.step();
    longest = std::max(longest, secondsWorked() - before);
  }
  state.counters["longest ms"] = longest * 1000;
}
BENCHMARK(message)->Name("Hub/1000/message")->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace
