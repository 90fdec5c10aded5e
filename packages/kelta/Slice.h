#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace kelta {

template <class T>
concept IsAction = requires {
  std::string_view(T::type);
};

template <IsAction... Actions>
struct ResetOn {};  // among a slice's handlers: these actions put it back to its start

// What the store needs to know of a slice, whatever it holds.
class AnySlice {
 public:
  using Value = std::shared_ptr<const void>;
  using ActionId = const void*;
  struct Handler {
    ActionId action;
    std::string_view type;
    // Gives the same pointer for what has not changed.
    std::function<Value(const Value& present, const Value& start, const void* action)> apply;
  };
  using VisitKey = std::function<void(std::size_t hash)>;

  AnySlice(const AnySlice&) = delete;
  AnySlice& operator=(const AnySlice&) = delete;

  const std::string_view name;
  const std::size_t number;  // one of its own, low

  template <IsAction Action>
  static ActionId idOf() {
    static constexpr char ID = 0;
    return &ID;
  }

 protected:
  explicit AnySlice(std::string_view sliceName) : name(sliceName), number(nextNumber()) { known().push_back(this); }
  ~AnySlice() { std::erase(known(), this); }

  std::function<Value()> _start;
  std::vector<Handler> _handlers;
  bool (*_isSame)(const void*, const void*) = nullptr;
  // Null for a value that is no map: it is read as a whole.
  void (*_eachDifference)(const void* before, const void* after, const VisitKey& visit) = nullptr;

 private:
  friend class State;
  friend class Store;
  friend class Readers;
  static std::size_t nextNumber();
  static std::vector<const AnySlice*>& known();
};

// One value of the store: its name, what it starts as, and a handler for each action that it answers. Handlers are
// `T(const T& value, const SomeAction& action)`; a `T()` among them gives the start whenever a store is made.
template <class T>
class Slice : public AnySlice {
 public:
  template <class... Handlers>
  Slice(std::string_view sliceName, T initial, Handlers... handlers) : AnySlice(sliceName) {
    _start = [initial = Value(std::make_shared<const T>(std::move(initial)))] { return initial; };
    _isSame = [](const void* a, const void* b) { return *static_cast<const T*>(a) == *static_cast<const T*>(b); };
    if constexpr (requires(const T& map) { T::eachDifference(map, map, [](std::size_t) {}); }) {
      _eachDifference = [](const void* before, const void* after, const VisitKey& visit) {
        T::eachDifference(*static_cast<const T*>(before), *static_cast<const T*>(after), visit);
      };
    }
    (add(std::move(handlers)), ...);
  }

 private:
  static Value next(const Value& present, T value) {
    return value == *static_cast<const T*>(present.get()) ? present
                                                          : Value(std::make_shared<const T>(std::move(value)));
  }

  template <class F>
  void add(F handler) {
    if constexpr (std::is_invocable_r_v<T, F&>) {
      _start = [handler = std::move(handler)] { return Value(std::make_shared<const T>(handler())); };
    } else {
      addFor(std::function(std::move(handler)));
    }
  }
  template <class R, class Present, class Action>
  void addFor(std::function<R(Present, Action)> handler) {
    using Known = std::remove_cvref_t<Action>;
    static_assert(IsAction<Known>, "A handler takes the slice's value and an action");
    _handlers.push_back(
        {idOf<Known>(), Known::type,
         [handler = std::move(handler)](const Value& present, const Value&, const void* action) {
           return next(present, handler(*static_cast<const T*>(present.get()), *static_cast<const Known*>(action)));
         }});
  }
  template <class... Actions>
  void add(ResetOn<Actions...>) {
    const auto reset = [](const Value& present, const Value& start, const void*) {
      return *static_cast<const T*>(present.get()) == *static_cast<const T*>(start.get()) ? present : start;
    };
    (_handlers.push_back({idOf<Actions>(), Actions::type, reset}), ...);
  }
};

}  // namespace kelta
