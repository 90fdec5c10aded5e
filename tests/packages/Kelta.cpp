/*
 * Dispatches actions to a Store built from slices and checks what comes out by three ways: the
 * state read back at once, the changed signal, and the readers told on refresh. A slice is a
 * constant that names its start value and its handlers; the values live in the store, so each test
 * builds its own and indexes the state with the slice. Handlers run inside dispatch. Announcements
 * wait for Engine::step or Store::flush, and readers wait for Readers::refresh.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "packages/immo/Immo.h"
#include "packages/kelta/Readers.h"
#include "packages/kelta/Store.h"

namespace {

using testing::ElementsAre;

struct SetAge {
  static constexpr std::string_view type = "SetAge";
  std::string name;
  int age;
};
// Count{} adds one. Zero and negative amounts let a test dispatch without a net change.
struct Count {
  static constexpr std::string_view type = "Count";
  int by = 1;
};
struct Break {
  static constexpr std::string_view type = "Break";
};
struct SignOut {
  static constexpr std::string_view type = "SignOut";
};
// No slice here has a handler for it, so dispatching it must leave the state as it is.
struct Unheard {
  static constexpr std::string_view type = "Unheard";
};
// A different C++ type under the same type string as Count, so that the two can collide within one
// store.
struct OtherCount {
  static constexpr std::string_view type = "Count";
};

using AgeMap = immo::Map<std::string, int>;
const kelta::Slice<AgeMap> Ages{
    "Ages",
    {{"Ada", 9}},
    [](const AgeMap& ages, const SetAge& action) { return ages.set(action.name, action.age); },
    kelta::ResetOn<SignOut>()};
// Break succeeds here but throws in Fragile. Without this handler a half-applied Break would leave
// no trace to check for.
const kelta::Slice<int> Counter{"Counter", 0, [](int count, const Count& action) { return count + action.by; },
                                [](int count, const Break&) { return count + 1; }, kelta::ResetOn<SignOut>()};
const kelta::Slice<int> Fragile{"Fragile", 0, [](int, const Break&) -> int { throw Error("broken"); }};
// Started reads this through its function when a store is built, not when the slice is: a test
// that sets 8 first gets 8, not 5.
int startsAt = 5;
const kelta::Slice<int> Started{"Started", 0, [] { return startsAt; }, [](int value, const Count&) { return value; }};
const kelta::Slice<int> Clashing{"Clashing", 0, [](int value, const OtherCount&) { return value; }};

TEST(Kelta, DispatchAppliesAtOnceAndAsAWhole) {
  startsAt = 8;
  kelta::Store store({&Ages, &Counter, &Fragile, &Started});
  store.dispatch(Count{3});
  // A snapshot, which later dispatches must not alter: Ben is still missing from it after he was
  // added to the store, and get gives 0 for a missing key.
  const kelta::State before = store.state();
  EXPECT_EQ(before[Counter], 3);
  EXPECT_EQ(before[Started], 8);
  // Counter would go from 3 to 4 while Fragile throws; the whole action has to be dropped, leaving
  // the state equal to before.
  EXPECT_THROW(store.dispatch(Break{}), Error);
  EXPECT_EQ(store.state(), before);
  store.dispatch(SetAge{"Ben", 12});
  EXPECT_EQ(before[Ages].get("Ben"), 0);
  EXPECT_EQ(store.state()[Ages].get("Ben"), 12);
  store.dispatch(SignOut{});
  EXPECT_EQ(store.state()[Counter], 0);
  EXPECT_EQ(store.state()[Ages], kelta::Store({&Ages}).state()[Ages]);
}

// The index operator throws for a slice that the store was not built with, while find reports it
// quietly. On a named state find gives a pointer; on the temporary from store.state() it gives an
// optional, as a pointer into it would dangle. Two slices that clash, or the same one twice, are
// refused when the store is built.
TEST(Kelta, ASliceIsOneOfTheProgramsOrNot) {
  const kelta::Store store({&Ages});
  const kelta::State state = store.state();
  EXPECT_THROW(state[Counter], Error);
  EXPECT_EQ(state.find(Counter), nullptr);
  EXPECT_EQ(store.state().find(Counter), std::nullopt);
  EXPECT_EQ(state.find(Ages)->get("Ada"), 9);
  EXPECT_THROW(kelta::Store({&Counter, &Clashing}), Error);
  EXPECT_THROW(kelta::Store({&Counter, &Counter}), Error);
}

TEST(Kelta, AHandlerMustNotDispatch) {
  kelta::Store* nested = nullptr;
  // The store needs the slice's address and the handler needs the store, so the pointer is
  // captured by reference and filled in once both exist.
  const kelta::Slice<int> slice{"Nested", 0, [&](int, const Count&) {
                                  nested->dispatch(Count{});
                                  return 1;
                                }};
  kelta::Store store({&slice});
  nested = &store;
  EXPECT_THROW(store.dispatch(Count{}), Error);
  // The outer action failed too: its handler's 1 was not kept.
  EXPECT_EQ(store.state()[slice], 0);
}

// The order of members matters: pairs exists before the listener that fills it, and the
// connection, declared last, is cut before the store and the engine end. The listener holds this,
// so the object must stay where it was made.
struct Announcements {
  Engine engine;
  kelta::Store store{{&Ages, &Counter}};
  std::vector<std::pair<int, int>> pairs;  // before, now
  Connection listening = store.changed.connect([this](const kelta::State& now, const kelta::State& before) {
    pairs.emplace_back(before[Counter], now[Counter]);
  });
};

// Two counts before the first step give one pair, 0 to 2, and a second step with nothing new gives
// none. Then 2 + 0 + 5 - 5 is 2 again, which is no change either. The last count is announced by
// flush without waiting for a step, as 2 to 3.
TEST(Kelta, AFramesChangesAreAnnouncedOnce) {
  Announcements rig;
  rig.store.dispatch(Count{});
  rig.store.dispatch(Count{});
  EXPECT_TRUE(rig.pairs.empty());
  rig.engine.step(0);
  rig.engine.step(0);
  rig.store.dispatch(Unheard{});
  rig.store.dispatch(Count{0});
  rig.store.dispatch(Count{5});
  rig.store.dispatch(Count{-5});  // back where it was
  rig.engine.step(0);
  rig.store.dispatch(Count{});
  rig.store.flush();
  EXPECT_THAT(rig.pairs, ElementsAre(std::pair(0, 2), std::pair(2, 3)));
}

// A dispatch made while announcing waits for the next announcement: the first step delivers 1 even
// though the store already holds 2. In the second step the inner flush must not overtake, so the
// later listener hears 2 before 3, and an exception in one listener does not keep the next from
// hearing.
TEST(Kelta, PairsHaveNoGapsAndReachEverybodyInTurn) {
  Announcements rig;
  std::vector<int> later;
  const Connection first = rig.store.changed.connect([&](const kelta::State& now, const kelta::State&) {
    if (now[Counter] == 1) rig.store.dispatch(Count{});
    if (now[Counter] == 2) {
      rig.store.dispatch(Count{});
      rig.store.flush();
    }
    if (now[Counter] == 3) throw Error("the others hear it all the same");
  });
  const Connection second =
      rig.store.changed.connect([&](const kelta::State& now, const kelta::State&) { later.push_back(now[Counter]); });
  const Connection quiet = rig.engine.printed.connect([](const std::string&, bool) {});
  rig.store.dispatch(Count{});
  rig.engine.step(0);
  EXPECT_THAT(later, ElementsAre(1));
  rig.engine.step(0);
  EXPECT_THAT(later, ElementsAre(1, 2, 3));
  EXPECT_THAT(rig.pairs, ElementsAre(std::pair(0, 1), std::pair(1, 2), std::pair(2, 3)));
}

// The listener leaves a further change pending and then destroys the store. After the reset it
// uses just its parameter now and the global Counter, as its captures may have gone with the
// signal; now must still be readable and still say 1.
TEST(Kelta, AStoreMayEndInItsAnnouncement) {
  Engine engine;
  auto store = std::make_unique<kelta::Store>(std::vector<const kelta::AnySlice*>{&Counter});
  const Connection ending = store->changed.connect([&](const kelta::State& now, const kelta::State&) {
    store->dispatch(Count{});
    store->flush();
    store.reset();
    EXPECT_EQ(now[Counter], 1);
  });
  store->dispatch(Count{});
  engine.step(0);
  EXPECT_EQ(store, nullptr);
}

struct Watcher final : kelta::Reader {
  int told = 0;
  void stateChanged() override { ++told; }
};

// read runs the function and remembers which parts of the state it looked at, down to single keys
// of a map. A reading goes on counting after its reader was told: ada hears of the first change
// and again of SignOut without reading anew.
TEST(Kelta, AReaderHearsOnlyOfWhatItHasRead) {
  kelta::Store store({&Ages, &Counter});
  kelta::Readers& readers = store.readers();
  // Declared after the store, so they end before the readers object they are known to.
  Watcher ada, ben, everyone, counter, comparing, nobody;
  readers.read(ada, [](const kelta::State& state) { state[Ages].get("Ada"); });
  // Looking for a missing key is a reading as well: ben must hear when Ben appears.
  readers.read(ben, [](const kelta::State& state) { EXPECT_EQ(state[Ages].find("Ben"), nullptr); });
  // Copying the map counts as reading all of it, so even Zoe, whom nobody asked for, concerns this
  // one.
  readers.read(everyone, [](const kelta::State& state) { const AgeMap copy = state[Ages]; });
  readers.read(counter, [](const kelta::State& state) { EXPECT_EQ(state[Counter], 0); });
  readers.read(comparing, [](const kelta::State& state) { EXPECT_EQ(state, state); });
  // Clears the counts, makes the change, refreshes and lists who was told, in the order ada, ben,
  // everyone, counter, comparing, nobody.
  const auto toldOf = [&](auto change) {
    for (Watcher* const watcher : {&ada, &ben, &everyone, &counter, &comparing, &nobody}) watcher->told = 0;
    change();
    readers.refresh();
    return std::vector{ada.told, ben.told, everyone.told, counter.told, comparing.told, nobody.told};
  };
  EXPECT_THAT(toldOf([&] { store.dispatch(SetAge{"Ada", 10}); }), ElementsAre(1, 0, 1, 0, 1, 0));
  EXPECT_THAT(toldOf([&] { store.dispatch(SetAge{"Ben", 10}); }), ElementsAre(0, 1, 1, 0, 1, 0));
  EXPECT_THAT(toldOf([&] { store.dispatch(SetAge{"Zoe", 10}); }), ElementsAre(0, 0, 1, 0, 1, 0));
  EXPECT_THAT(toldOf([&] { store.dispatch(Count{}); }), ElementsAre(0, 0, 0, 1, 1, 0));
  EXPECT_THAT(toldOf([&] { store.dispatch(SignOut{}); }), ElementsAre(1, 1, 1, 1, 1, 0));
  EXPECT_THAT(toldOf([] {}), ElementsAre(0, 0, 0, 0, 0, 0));

  std::vector<std::unique_ptr<Watcher>> many;  // readers come and go
  for (int i = 0; i < 100; ++i) {
    many.push_back(std::make_unique<Watcher>());
    readers.read(*many.back(), [&](const kelta::State& state) { state[Ages].get(std::to_string(i)); });
  }
  // Readers 0 to 49 are destroyed, so what was number 70 now sits at index 20. The change to "10"
  // concerns a reader that is gone and must reach nobody.
  many.erase(many.begin(), many.begin() + 50);
  store.dispatch(SetAge{"10", 1});
  store.dispatch(SetAge{"70", 1});
  readers.refresh();
  for (std::size_t i = 0; i < many.size(); ++i) EXPECT_EQ(many[i]->told, i == 20 ? 1 : 0);
}

}  // namespace
