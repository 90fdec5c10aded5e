/*
 * Keeps a program's slice values in slots and swaps in new ones as actions arrive. A dispatched
 * action is looked up by its id, its handlers compute from the old values, and then the changed
 * values are stored together. `state()` wraps the current values in an immutable moment that is
 * shared until the next change. `flush()` compares that moment with the last one announced to
 * decide whether listeners hear of it.
 */
#include "packages/kelta/Store.h"

#include <atomic>
#include <map>
#include <string>
#include <unordered_map>

#include "base/Error.h"
#include "engine/Engine.h"
#include "packages/kelta/Moment.h"
#include "packages/kelta/Readers.h"

namespace kelta {

std::size_t AnySlice::nextNumber() {
  static std::atomic<std::size_t> next = 0;
  return next++;
}

// A local static is ready when the first slice asks, in whatever order the globals of different
// files are built. It is complete before that slice's constructor ends, so it outlives static
// slices, whose destructors still erase from it.
std::vector<const AnySlice*>& AnySlice::known() {
  static std::vector<const AnySlice*> all;
  return all;
}

const void* State::lookUp(const AnySlice& slice) const {
  const std::size_t slot = _moment ? _moment->plan->slotOf(slice) : Plan::NONE;
  if (slot == Plan::NONE) return nullptr;
  const void* const value = _moment->values[slot].get();
  if (Readers* const readers = Readers::listening) readers->slice(slice, slot, value);
  return value;
}

const void* State::get(const AnySlice& slice) const {
  if (const void* const value = lookUp(slice)) return value;
  throw Error("The store does not mount the slice " + std::string(slice.name));
}

// Compares moments by pointer: states taken with no change between them are equal, while equal
// values in different moments are not.
bool State::operator==(const State& other) const {
  if (Readers* const readers = Readers::listening) readers->anything();
  return _moment == other._moment;
}

struct Store::Slots {
  struct Answer {
    std::size_t slot;
    const AnySlice::Handler* handler;
  };

  std::shared_ptr<const Plan> plan;
  std::vector<AnySlice::Value> starts, values;
  // The pointers lead into the slices' own handler lists, so a mounted slice must outlive the
  // store.
  std::unordered_map<AnySlice::ActionId, std::vector<Answer>> answers;
  std::vector<std::pair<std::size_t, AnySlice::Value>> results;  // of the running dispatch
  bool isDispatching = false;

  std::shared_ptr<const State::Moment> moment;  // null: not yet asked for since the last change
  State announced;
  bool isAnnouncing = false;
  bool flushAgain = false;
  Connection announcement;
};

Store::Store(std::vector<const AnySlice*> slices) : _slots(std::make_shared<Slots>()) {
  Plan plan;
  std::map<std::string_view, AnySlice::ActionId> types;
  for (const AnySlice* const slice : slices) {
    const std::size_t slot = _slots->values.size();
    // Slices numbered 0 and 3 give four entries, with NONE at 1 and 2.
    if (slice->number >= plan.slots.size()) plan.slots.resize(slice->number + 1, Plan::NONE);
    if (std::exchange(plan.slots[slice->number], slot) != Plan::NONE) {
      throw Error("The store mounts the slice " + std::string(slice->name) + " twice");
    }
    _slots->starts.push_back(slice->_start());
    _slots->values.push_back(_slots->starts.back());
    for (const AnySlice::Handler& handler : slice->_handlers) {
      // `emplace` keeps the first id seen for a type, so several slices may answer one action, but
      // two actions that share a type text throw.
      if (types.emplace(handler.type, handler.action).first->second != handler.action) {
        throw Error("Two actions have the type " + std::string(handler.type));
      }
      _slots->answers[handler.action].push_back({slot, &handler});
    }
  }
  plan.slices = std::move(slices);
  _slots->plan = std::make_shared<const Plan>(std::move(plan));
  _slots->announced = state();
  _readers = std::make_shared<Readers>(*this);
  if (engine::exists()) _slots->announcement = engine::current().onAnnounce.connect([this] { flush(); });
}

Store::~Store() {
  tasks().end();  // while what they hold can still use the store
  _readers->_store = nullptr;
}

State Store::state() const {
  if (!_slots->moment) {
    _slots->moment = std::make_shared<const State::Moment>(State::Moment{_slots->plan, _slots->values});
  }
  return State(_slots->moment);
}

void Store::apply(AnySlice::ActionId id, const void* action) {
  if (_slots->isDispatching) throw Error("A handler must not dispatch");
  const auto answers = _slots->answers.find(id);
  if (answers == _slots->answers.end()) return;

  struct Dispatching {
    Slots& slots;
    explicit Dispatching(Slots& all) : slots(all) { slots.isDispatching = true; }
    ~Dispatching() {
      slots.isDispatching = false;
      slots.results.clear();
    }
  } const dispatching(*_slots);

  // Handlers read the values from before the action, as nothing is stored until the last one has
  // returned. If one throws, the guard drops the results and the values stay.
  for (const auto& [slot, handler] : answers->second) {
    const AnySlice::Value& present = _slots->values[slot];
    AnySlice::Value next = handler->apply(present, _slots->starts[slot], action);
    // An unchanged pointer is left out, which keeps the current moment and lets `flush()` stop
    // early.
    if (next != present) _slots->results.emplace_back(slot, std::move(next));
  }
  for (auto& [slot, value] : _slots->results) {
    _slots->values[slot] = std::move(value);
    _slots->moment.reset();
  }
}

void Store::reset(const std::vector<const AnySlice*>& keep) {
  if (_slots->isDispatching) throw Error("A handler must not reset the store");
  for (std::size_t slot = 0; slot < _slots->values.size(); ++slot) {
    const AnySlice* const slice = _slots->plan->slices[slot];
    if (std::find(keep.begin(), keep.end(), slice) == keep.end()) _slots->values[slot] = _slots->starts[slot];
  }
  _slots->moment.reset();
}

void Store::flush() {
  const auto slots = _slots;  // a listener may end the store
  if (slots->isAnnouncing) {
    slots->flushAgain = true;
    return;
  }
  struct Announcing {
    bool& flag;
    explicit Announcing(bool& on) : flag(on) { flag = true; }
    ~Announcing() { flag = false; }
  } const announcing(slots->isAnnouncing);

  // The local `slots` is one owner, so a count of 1 at the end means that the store is gone and
  // `state()` must not be called again.
  do {
    slots->flushAgain = false;
    const State newest = state();
    if (newest._moment == slots->announced._moment) return;
    // Replaced before listeners run, so a change they make is measured against this moment.
    const State before = std::exchange(slots->announced, newest);
    bool isDifferent = false;
    for (std::size_t slot = 0; slot < slots->values.size() && !isDifferent; ++slot) {
      const void* const value = newest._moment->values[slot].get();
      const void* const earlier = before._moment->values[slot].get();
      // A bool that went from true to false and back between two announcements has a new pointer
      // but an equal value, and is not announced.
      isDifferent = value != earlier && !slots->plan->slices[slot]->_isSame(value, earlier);
    }
    if (isDifferent) changed.fireGuarded(newest, before);
  } while (slots->flushAgain && slots.use_count() > 1);
}

}  // namespace kelta
