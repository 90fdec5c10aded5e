#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "base/Error.h"

namespace signal_detail {
constinit inline thread_local std::size_t connections = 0;  // that live on this thread; shows leaks

class Core {
 public:
  virtual ~Core() = default;
  virtual void disconnect(std::uint64_t id) = 0;
};
}  // namespace signal_detail

// One listener's place at a signal. Its end disconnects; either may end first, connection or signal.
class Connection {
 public:
  Connection() = default;
  Connection(std::weak_ptr<signal_detail::Core> core, std::uint64_t id) : _core(std::move(core)), _id(id) {}
  Connection(Connection&& other) noexcept = default;
  Connection& operator=(Connection&& other) noexcept {
    if (this != &other) {
      disconnect();
      _core = std::move(other._core);
      _id = other._id;
    }
    return *this;
  }
  ~Connection() { disconnect(); }

  void disconnect() {
    if (const auto core = std::exchange(_core, {}).lock()) core->disconnect(_id);
  }

 private:
  std::weak_ptr<signal_detail::Core> _core;
  std::uint64_t _id = 0;
};

// Calls its listeners at once, in connection order. One disconnected during a fire is skipped, one connected during it
// hears the next. `co_await signal` waits for the next fire and gives its arguments. A signal that ends calls nobody
// any more, also within its own fire; whoever waits for it ends there.
template <class... Args>
class Signal {
 public:
  Signal() = default;
  Signal(const Signal&) = delete;
  Signal& operator=(const Signal&) = delete;
  ~Signal() { disconnectAll(); }

  [[nodiscard]] Connection connect(std::function<void(Args...)> callback) {
    if (!_core) _core = std::make_shared<Core>();
    return Connection(_core, _core->add(std::move(callback)));
  }

  // An error of a listener ends the fire and reaches the firer.
  void fire(Args... args) const {
    if (const auto core = _core) core->each([&](auto& callback) { callback(args...); });
  }
  // An error of a listener ends that one only, and is reported.
  void fireGuarded(Args... args) const {
    if (const auto core = _core) core->each([&](auto& callback) { guarded([&] { callback(args...); }); });
  }
  void disconnectAll() {  // also those that a running fire has not reached
    if (const auto core = _core) core->clear();
  }
  std::size_t size() const { return _core ? _core->size() : 0; }

 private:
  struct Slot {
    std::uint64_t id;
    std::shared_ptr<std::function<void(Args...)>> callback;  // null: disconnected
  };

  class Core : public signal_detail::Core {
   public:
    Core() = default;
    Core(const Core&) = delete;
    Core& operator=(const Core&) = delete;
    ~Core() override { signal_detail::connections -= size(); }

    std::uint64_t add(std::function<void(Args...)> callback) {
      _slots.push_back({++_lastId, std::make_shared<std::function<void(Args...)>>(std::move(callback))});
      ++signal_detail::connections;
      return _lastId;
    }
    void disconnect(std::uint64_t id) override {
      const auto isBefore = [](const Slot& slot, std::uint64_t wanted) { return slot.id < wanted; };
      const auto slot = std::lower_bound(_slots.begin(), _slots.end(), id, isBefore);
      if (slot == _slots.end() || slot->id != id || !slot->callback) return;
      --signal_detail::connections;
      const auto callback = std::exchange(slot->callback, nullptr);  // its captures may disconnect others
      ++_gone;
      tidy();
    }
    template <class Call>
    void each(Call call) {
      struct Firing {
        Core& core;
        explicit Firing(Core& owner) : core(owner) { ++core._firing; }
        ~Firing() {
          --core._firing;
          core.tidy();
        }
      } const firing(*this);
      for (std::size_t i = 0, count = _slots.size(); i < count; ++i) {
        if (const auto callback = _slots[i].callback) call(*callback);
      }
    }
    void clear() {
      signal_detail::connections -= size();
      const auto slots = _firing == 0 ? std::exchange(_slots, {}) : _slots;
      for (Slot& slot : _slots) slot.callback = nullptr;
      _gone = _slots.size();
    }
    std::size_t size() const { return _slots.size() - _gone; }

   private:
    void tidy() {  // who has gone keeps its slot during a fire, and until such are the greater part
      if (_firing > 0 || 2 * _gone <= _slots.size()) return;
      std::erase_if(_slots, [](const Slot& slot) { return !slot.callback; });
      _gone = 0;
    }

    std::vector<Slot> _slots;  // in the order of their ids
    std::size_t _gone = 0;
    std::uint64_t _lastId = 0;
    int _firing = 0;
  };

  std::shared_ptr<Core> _core;
};
