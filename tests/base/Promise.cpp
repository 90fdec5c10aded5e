#include "base/Promise.h"

#include <gtest/gtest.h>

namespace {

struct Refused : Failure {
  using Failure::Failure;
};

using Log = std::vector<std::string>;

struct Guard {
  Log& log;
  std::string name;
  ~Guard() { log.push_back(name + " released"); }
};

Promise<int> doubled(Promise<int> number) { co_return 2 * co_await number; }

Promise<Done> note(Promise<int> number, Log& log, std::string name) {
  const Guard guard{log, name};
  log.push_back(name + " began");
  try {
    log.push_back(name + " got " + std::to_string(co_await number));
  } catch (const Refused& refused) {
    log.push_back(name + " refused: " + refused.what());
  }
  co_return Done{};
}

std::optional<Resolver<int>> keep;
Promise<int> pending() {
  return Promise<int>::create([](Resolver<int> resolver) { keep = std::move(resolver); });
}

TEST(Promise, WaitersGoOnInsideTheSettlingCallInOrder) {
  Log log;
  const auto number = pending();
  const auto first = note(number, log, "a");
  number.andThen([&](int value) { log.push_back("b got " + std::to_string(value)); });
  const auto third = note(doubled(number), log, "c");
  EXPECT_EQ(log, (Log{"a began", "c began"}));
  keep->resolve(4);
  keep->resolve(5);  // only the first call counts
  EXPECT_EQ(log, (Log{"a began", "c began", "a got 4", "a released", "b got 4", "c got 8", "c released"}));
  EXPECT_TRUE(third.isSettled());
}

TEST(Promise, ASettledOneDoesNotWait) {
  Log log;
  const auto done = note(doubled(Promise<int>::resolve(3)), log, "a");
  EXPECT_TRUE(done.isSettled());
  EXPECT_EQ(log, (Log{"a began", "a got 6", "a released"}));
}

TEST(Promise, ARejectionTravelsThroughCoroutines) {
  Log log;
  const auto done = note(doubled(Promise<int>::reject(Refused("no"))), log, "a");
  EXPECT_EQ(log, (Log{"a began", "a refused: no", "a released"}));
}

TEST(Promise, DroppedByItsLastResolverItEndsWhoeverWaits) {
  Log log;
  const auto number = pending();
  const auto outer = note(doubled(number), log, "a");
  number.catch_([&](const std::exception_ptr&) { log.push_back("never"); });
  keep.reset();
  EXPECT_EQ(log, (Log{"a began", "a released"}));
  EXPECT_FALSE(outer.isSettled());
  const auto late = note(number, log, "b");
  EXPECT_EQ(log.back(), "b released");
}

struct Owned : TaskOwner {
  Log& log;
  int number = 7;
  explicit Owned(Log& list) : log(list) {}
  Promise<Done> work(Promise<int> wait) {
    const Guard guard{log, "member"};
    co_await inner(wait);
    log.push_back("never");
    co_return Done{};
  }
  Promise<Done> inner(Promise<int> wait) {
    const Guard guard{log, "inner"};
    number += co_await wait;
    co_return Done{};
  }
};

TEST(Promise, MemberCoroutinesEndWithTheirObject) {
  Log log;
  const auto number = pending();
  {
    Owned owner(log);
    (void)owner.work(number);
    EXPECT_EQ(owner.tasks().size(), 2u);
  }
  EXPECT_EQ(log.size(), 2u);
  keep->resolve(1);  // nobody is left to hear it
  EXPECT_EQ(log.size(), 2u);
}

struct Plain : TaskOwner {};

Promise<Done> endItself(TaskOwner& owner, Log& log) {
  const Guard guard{log, "a"};
  owner.tasks().end();
  log.push_back("goes on to its next wait");
  co_await Promise<int>::create([](Resolver<int> resolver) { keep = std::move(resolver); });
  log.push_back("never");
  co_return Done{};
}

TEST(Promise, ARunningCoroutineThatIsEndedStopsAtItsNextWait) {
  Plain owner;
  Log log;
  (void)endItself(owner, log);
  EXPECT_EQ(log, (Log{"goes on to its next wait", "a released"}));
}

struct OnEnd {
  std::function<void()> work;
  ~OnEnd() { work(); }
};
Promise<Done> waitWith(TaskOwner&, Promise<int> number, std::function<void()> atEnd) {
  const OnEnd end{std::move(atEnd)};
  co_await number;
  co_return Done{};
}

TEST(Promise, AGuardMayEndItsOwnersTasksAgain) {
  Plain owner;
  int ends = 0;
  const auto end = [&] {
    ++ends;
    owner.tasks().end();
  };
  (void)waitWith(owner, pending(), end);
  (void)waitWith(owner, pending(), end);
  owner.tasks().end();
  EXPECT_EQ(ends, 2);
}

Promise<Done> noteOutcome(const TaskOwner&, Promise<Done> work, Log& log) {
  const Result<Done> result = co_await work.outcome();
  log.push_back(result.isSuccess() ? "success" : "failure");
  co_return Done{};
}

TEST(Promise, TheOutcomeOfADroppedOneIsAFailureButNotForThoseWhoEndWithIt) {
  Log log;
  Owned owner(log), other(log);
  const auto number = pending();
  const auto mine = owner.inner(number);
  (void)noteOutcome(owner, mine, log);
  (void)noteOutcome(other, mine, log);
  owner.tasks().end();
  EXPECT_EQ(log, (Log{"inner released", "failure"}));
}

Promise<Done> insist(const TaskOwner&, TaskOwner& asked, Promise<int> number, int& tries) {
  while (++tries && !(co_await waitWith(asked, number, [] {}).outcome()).isSuccess()) continue;
  co_return Done{};
}

TEST(Promise, NobodyWhoAsksAgainHoldsUpAnEnd) {
  Plain asked;
  const Plain asker;
  const auto number = pending();
  int tries = 0;
  const auto insisting = insist(asker, asked, number, tries);
  asked.tasks().end();
  EXPECT_EQ(asked.tasks().size(), 0u);  // what was called for meanwhile has ended as well
  EXPECT_EQ(tries, 2);
  LateEnds::tell();
  EXPECT_EQ(tries, 3);
  keep->resolve(1);
  EXPECT_TRUE(insisting.isSettled());
}

TEST(Promise, NobodyWhoAsksAgainHoldsUpADestructor) {
  const Plain asker;
  const auto number = pending();
  int tries = 0;
  {
    Plain asked;
    (void)insist(asker, asked, number, tries);
    waitWith(asked, number, [] {}).outcome().andThen([&](const auto&) {
      waitWith(asked, number, [] {}).outcome().andThen([](const auto&) { ADD_FAILURE() << "still there"; });
    });
  }
  EXPECT_EQ(tries, 2);
  LateEnds::forget();
  keep->resolve(1);
  EXPECT_EQ(tries, 2);
}

TEST(Promise, ACallbackMayLetItsPromiseGo) {
  auto text = std::make_unique<Promise<std::string>>(Promise<std::string>::resolve("long enough for the heap"));
  text->andThen([&](const std::string& value) {
    text.reset();
    EXPECT_EQ(value, "long enough for the heap");
  });
}

Promise<Done> listen(Signal<int, std::string>& signal, Log& log) {
  const Guard guard{log, "listener"};
  const auto [number, text] = co_await signal;
  log.push_back(std::to_string(number) + text);
  co_return Done{};
}

TEST(Promise, ASignalIsWaitedForOnce) {
  Log log;
  Signal<int, std::string> signal;
  const auto done = listen(signal, log);
  signal.fire(1, "a");
  signal.fire(2, "b");
  EXPECT_EQ(log, (Log{"1a", "listener released"}));
  EXPECT_EQ(signal.size(), 0u);
}

TEST(Promise, WhoWaitsForASignalEndsWithIt) {
  Log log;
  auto signal = std::make_unique<Signal<int, std::string>>();
  (void)listen(*signal, log);
  signal.reset();
  EXPECT_EQ(log, Log{"listener released"});
}

TEST(Promise, AllKeepsTheOrderAndBatchNeverRejects) {
  std::vector<Resolver<int>> resolvers;
  const auto make = [&] {
    return Promise<int>::create([&](Resolver<int> resolver) { resolvers.push_back(std::move(resolver)); });
  };
  const auto all = Promise<int>::all({make(), make()});
  resolvers[1].resolve(2);
  EXPECT_FALSE(all.isSettled());
  resolvers[0].resolve(1);
  std::vector<int> values;
  all.andThen([&](const std::vector<int>& result) { values = result; });
  EXPECT_EQ(values, (std::vector<int>{1, 2}));

  std::string outcome;
  PromiseUtilities::Batch<std::string, int>(
      {{"a", Promise<int>::resolve(1)}, {"b", Promise<int>::reject(Refused("no"))}})
      .andThen([&](const auto& results) {
        outcome = std::to_string(results.at("a").unwrap()) + (results.at("b").isSuccess() ? "+" : "-");
      });
  EXPECT_EQ(outcome, "1-");
}

TEST(Signal, ListenersConnectAndDisconnectDuringAFire) {
  Log log;
  Signal<> signal;
  Connection second, late;
  const Connection first = signal.connect([&] {
    log.push_back("first");
    second.disconnect();
    late = signal.connect([&] { log.push_back("late"); });
  });
  second = signal.connect([&] { log.push_back("second"); });
  const Connection third = signal.connect([&] { log.push_back("third"); });
  signal.fire();
  EXPECT_EQ(log, (Log{"first", "third"}));
}

TEST(Signal, OneThatEndsInItsOwnFireCallsNobodyMore) {
  int heard = 0;
  auto signal = std::make_unique<Signal<>>();
  const Connection first = signal->connect([&] { signal.reset(); });
  const Connection second = signal->connect([&] { ++heard; });
  signal->fire();
  EXPECT_EQ(heard, 0);
}

TEST(Signal, AnErrorReachesTheFirerUnlessGuarded) {
  int heard = 0;
  Signal<> signal;
  const Connection first = signal.connect([] { throw Error("broken"); });
  const Connection second = signal.connect([&] { ++heard; });
  EXPECT_THROW(signal.fire(), Error);
  EXPECT_EQ(heard, 0);
  const auto before = EscapedErrors::listen([](const std::exception_ptr&, const std::string&) {});
  signal.fireGuarded();
  EscapedErrors::listen(before);
  EXPECT_EQ(heard, 1);
}

}  // namespace
