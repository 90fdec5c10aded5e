#pragma once

#include <memory>
#include <vector>

#include "base/Signal.h"
#include "base/Task.h"
#include "packages/kelta/State.h"

namespace kelta {

class Readers;

// Holds the slices of a program. `dispatch` applies at once; listeners hear of it once a frame. A thunk that is a
// coroutine ends with the store that it was given.
class Store : public TaskOwner {
 public:
  Store() : Store(AnySlice::known()) {}  // every slice that the program's code names
  explicit Store(std::vector<const AnySlice*> slices);
  ~Store();
  Store(const Store&) = delete;
  Store& operator=(const Store&) = delete;

  State state() const;

  // A handler that throws leaves the whole state as it was. A handler must not dispatch.
  template <IsAction Action>
  void dispatch(const Action& action) {
    apply(AnySlice::idOf<Action>(), &action);
  }

  void reset(const std::vector<const AnySlice*>& keep);  // every other slice is back at its start

  void flush();  // announces now; called by a listener: as soon as the running announcement has reached everybody
  Signal<const State&, const State&> changed;  // the newest, and the one announced before

  Readers& readers() const { return *_readers; }  // the components

 private:
  void apply(AnySlice::ActionId id, const void* action);

  struct Slots;
  std::shared_ptr<Slots> _slots;
  std::shared_ptr<Readers> _readers;
};

}  // namespace kelta
