#pragma once

#include <algorithm>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Error.h"
#include "base/Signal.h"
#include "base/Task.h"

// "It has ended", without a value.
struct Done {
  bool operator==(const Done&) const = default;
};

template <class T>
class Promise;

namespace promise_detail {

class Waiter {
 public:
  virtual void settled() = 0;
  virtual void dropped() = 0;  // nobody can settle the promise any more
  virtual void forgotten() {}  // nor is anybody there who could tell

 protected:
  ~Waiter() = default;
};

class StateBase : public std::enable_shared_from_this<StateBase> {
 public:
  enum class Phase { Pending, Resolved, Rejected, Dropped };

  bool isSettled() const { return phase == Phase::Resolved || phase == Phase::Rejected; }
  void add(Waiter& waiter) {
    if (phase == Phase::Dropped) return waiter.dropped();
    _waiters.push_back(&waiter);
  }
  void remove(Waiter& waiter) {
    std::replace(_waiters.begin(), _waiters.end(), &waiter, static_cast<Waiter*>(nullptr));
  }
  void announce() {  // after `phase` has been set
    const auto self = shared_from_this();
    for (std::size_t i = 0; i < _waiters.size(); ++i) {
      Waiter* const waiter = std::exchange(_waiters[i], nullptr);
      if (waiter) isSettled() ? waiter->settled() : waiter->dropped();
    }
    _waiters.clear();
  }
  void drop() {
    if (phase != Phase::Pending) return;
    phase = Phase::Dropped;
    announce();
  }

  Phase phase = Phase::Pending;
  std::exception_ptr error;
  Task* task = nullptr;  // the coroutine that will settle it

 protected:
  ~StateBase() {
    for (Waiter* const waiter : _waiters) {
      if (waiter) waiter->forgotten();
    }
  }

 private:
  std::vector<Waiter*> _waiters;
};

template <class T>
class State final : public StateBase {
 public:
  std::optional<T> value;

  void resolve(T result) {
    value.emplace(std::move(result));
    phase = Phase::Resolved;
  }
  void reject(std::exception_ptr reason) {
    error = std::move(reason);
    phase = Phase::Rejected;
  }
};

// Of tasks that were begun too late: nobody has told yet that they have ended.
inline std::vector<std::shared_ptr<StateBase>>& untold() {
  thread_local std::vector<std::shared_ptr<StateBase>> states;
  return states;
}

class CallbackWaiter final : public Waiter {
 public:
  CallbackWaiter(std::function<void()> callback, bool hearsOfDrop)
      : _callback(std::move(callback)), _hearsOfDrop(hearsOfDrop) {}
  void settled() override {
    const std::unique_ptr<CallbackWaiter> self(this);
    guarded(_callback);
  }
  void dropped() override { _hearsOfDrop ? settled() : delete this; }
  void forgotten() override { delete this; }

 private:
  std::function<void()> _callback;
  bool _hearsOfDrop;
};

}  // namespace promise_detail

// The other end of a promise. Only the first call counts. When its last copy goes unused, the promise is dropped:
// whoever waits ends there, neither resolved nor rejected.
template <class T>
class Resolver {
 public:
  void resolve(T value) const {
    settle([&](auto& state) { state.resolve(std::move(value)); });
  }
  template <class E>
  void reject(E error) const {
    settle([&](auto& state) {
      if constexpr (std::is_same_v<E, std::exception_ptr>) {
        state.reject(std::move(error));
      } else {
        state.reject(std::make_exception_ptr(std::move(error)));
      }
    });
  }

 private:
  friend class Promise<T>;
  struct End {
    std::shared_ptr<promise_detail::State<T>> state;
    ~End() { state->drop(); }
  };
  explicit Resolver(std::shared_ptr<promise_detail::State<T>> state) : _end(new End{std::move(state)}) {}

  template <class Settle>
  void settle(Settle set) const {
    const auto end = _end;  // a waiter may let this resolver go
    if (end->state->phase != promise_detail::StateBase::Phase::Pending) return;
    set(*end->state);
    end->state->announce();
  }

  std::shared_ptr<End> _end;
};

// How a promise ended.
template <class T>
class Result {
 public:
  explicit Result(T value) : _value(std::move(value)) {}
  explicit Result(std::exception_ptr error) : _error(std::move(error)) {}
  bool isSuccess() const { return !_error; }
  const T& unwrap() const {  // throws what it failed with
    if (_error) std::rethrow_exception(_error);
    return *_value;
  }

 private:
  std::optional<T> _value;
  std::exception_ptr _error;
};

// How a promise ended that was dropped.
class Abandoned : public Failure {
 public:
  Abandoned() : Failure("It was given up") {}
};

// A result that arrives later; copies are one promise. It is what every coroutine returns, and `co_await` gives its
// value or throws what it was rejected with. Waiting for a settled one does not wait; settling runs the waiters inside
// the call, in order.
template <class T>
class [[nodiscard]] Promise {
 public:
  using Value = T;
  class promise_type;

  Promise() : _state(std::make_shared<promise_detail::State<T>>()) { _state->resolve(T()); }

  static Promise create(const std::function<void(Resolver<T>)>& executor) {
    auto state = std::make_shared<promise_detail::State<T>>();
    Promise promise(state);
    executor(Resolver<T>(std::move(state)));
    return promise;
  }
  static Promise resolve(T value) {
    auto state = std::make_shared<promise_detail::State<T>>();
    state->resolve(std::move(value));
    return Promise(std::move(state));
  }
  template <class E>
  static Promise reject(E error) {
    return create([&](Resolver<T> resolver) { resolver.reject(std::move(error)); });
  }
  // Keeps the order; rejects with the first rejection.
  static Promise<std::vector<T>> all(std::vector<Promise> promises) {
    return Promise<std::vector<T>>::create([&promises](Resolver<std::vector<T>> resolver) {
      if (promises.empty()) return resolver.resolve({});
      struct Collected {
        std::vector<std::optional<T>> values;
        std::size_t missing;
      };
      const auto collected =
          std::make_shared<Collected>(Collected{std::vector<std::optional<T>>(promises.size()), promises.size()});
      for (std::size_t i = 0; i < promises.size(); ++i) {
        promises[i].andThen([collected, i, resolver](const T& value) {
          collected->values[i] = value;
          if (--collected->missing > 0) return;
          std::vector<T> values;
          values.reserve(collected->values.size());
          for (auto& item : collected->values) values.push_back(std::move(*item));
          resolver.resolve(std::move(values));
        });
        promises[i].catch_([resolver](const std::exception_ptr& error) { resolver.reject(error); });
      }
    });
  }

  // For callers that are no coroutine. On a settled promise they run before these return.
  void andThen(std::function<void(const T&)> next) const {
    whenSettled([state = _state.get(), next = std::move(next)] {
      if (state->value) next(*state->value);
    });
  }
  void catch_(std::function<void(std::exception_ptr)> handler) const {
    whenSettled([state = _state.get(), handler = std::move(handler)] {
      if (state->error) handler(state->error);
    });
  }

  // Resolves however this one ends, also when it is dropped: then with `Abandoned`.
  Promise<Result<T>> outcome() const {
    return Promise<Result<T>>::create([this](Resolver<Result<T>> resolver) {
      const auto pass = [state = _state.get(), resolver = std::move(resolver)] {
        if (state->value) return resolver.resolve(Result<T>(*state->value));
        resolver.resolve(Result<T>(state->error ? state->error : std::make_exception_ptr(Abandoned())));
      };
      whenSettled(pass, true);
    });
  }

  bool isSettled() const { return _state->isSettled(); }
  Task* task() const { return _state->task; }  // null unless a coroutine that has not ended will settle it

 private:
  template <class>
  friend class Promise;
  template <class>
  friend class Resolver;

  explicit Promise(std::shared_ptr<promise_detail::State<T>> state) : _state(std::move(state)) {}

  void whenSettled(std::function<void()> work, bool isAlsoForDrop = false) const {
    const auto state = _state;  // the work may let this promise go
    if (state->isSettled()) return guarded(work);
    state->add(*new promise_detail::CallbackWaiter(std::move(work), isAlsoForDrop));
  }

  std::shared_ptr<promise_detail::State<T>> _state;
};

namespace promise_detail {

// What a coroutine waits with: the awaiter of a promise, a signal or a clock gets the task to resume.
template <class Awaiter>
class Tracked {
 public:
  Tracked(Task& task, Awaiter awaiter) : _task(task), _awaiter(std::move(awaiter)) {}
  bool await_ready() { return !_task.isEnding() && _awaiter.isReady(); }
  void await_suspend(std::coroutine_handle<>) {
    Task& task = _task;
    if (task.suspend()) _awaiter.start(task);
  }
  decltype(auto) await_resume() { return _awaiter.result(); }

 private:
  Task& _task;
  Awaiter _awaiter;
};

template <class T>
class PromiseAwaiter final : public Waiter {
 public:
  explicit PromiseAwaiter(std::shared_ptr<State<T>> state) : _state(std::move(state)) {}
  PromiseAwaiter(PromiseAwaiter&& other) noexcept : _state(std::move(other._state)) {}  // moved only before it starts
  ~PromiseAwaiter() {
    if (_task && _state) _state->remove(*this);
  }
  bool isReady() const { return _state->isSettled(); }
  void start(Task& task) {
    _task = &task;
    _state->add(*this);
  }
  T result() {
    if (_state->error) std::rethrow_exception(_state->error);
    return *_state->value;
  }
  void settled() override { std::exchange(_task, nullptr)->resume(); }
  void dropped() override { std::exchange(_task, nullptr)->end(); }

 private:
  std::shared_ptr<State<T>> _state;
  Task* _task = nullptr;
};

template <class... Args>
class SignalAwaiter {
 public:
  explicit SignalAwaiter(Signal<Args...>& signal) : _signal(signal) {}
  SignalAwaiter(SignalAwaiter&& other) noexcept : _signal(other._signal) {}  // moved only before it starts
  ~SignalAwaiter() {
    if (_waiting) _waiting->task = nullptr;
  }
  bool isReady() const { return false; }
  void start(Task& task) {
    const auto waiting = std::make_shared<Waiting>(&task);
    _waiting = waiting.get();
    _connection = _signal.connect([this, waiting](Args... args) {
      _values.emplace(std::move(args)...);
      _waiting = nullptr;
      _connection.disconnect();
      std::exchange(waiting->task, nullptr)->resume();
    });
  }
  auto result() {
    if constexpr (sizeof...(Args) == 1) {
      return std::get<0>(std::move(*_values));
    } else if constexpr (sizeof...(Args) > 1) {
      return std::move(*_values);
    }
  }

 private:
  struct Waiting {  // goes with the connection
    explicit Waiting(Task* who) : task(who) {}
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;
    ~Waiting() {
      if (task) std::exchange(task, nullptr)->end();  // the signal has ended
    }
    Task* task;
  };

  Signal<Args...>& _signal;
  Waiting* _waiting = nullptr;
  Connection _connection;
  std::optional<std::tuple<std::decay_t<Args>...>> _values;
};

inline TaskList& listFor() { return TaskList::unowned(); }
template <class First, class... Rest>
TaskList& listFor(First& first, Rest&...) {
  if constexpr (requires { static_cast<const TaskOwner&>(first); }) {
    return first.tasks();
  } else {
    return TaskList::unowned();
  }
}

}  // namespace promise_detail

template <class T>
class Promise<T>::promise_type : public Task {
 public:
  // The first argument of a member function is its object: an owner owns its own coroutines.
  template <class... Args>
  explicit promise_type(Args&... args)
      : Task(std::coroutine_handle<promise_type>::from_promise(*this), promise_detail::listFor(args...)),
        _state(std::make_shared<promise_detail::State<T>>()) {
    _state->task = this;
  }
  ~promise_type() {
    if (!_state) return;
    _state->task = nullptr;
    isLate() ? promise_detail::untold().push_back(_state) : _state->drop();
  }

  Promise get_return_object() { return Promise(_state); }
  std::suspend_never initial_suspend() noexcept { return {}; }
  auto final_suspend() noexcept {
    struct Settle {
      bool await_ready() noexcept { return false; }
      void await_suspend(std::coroutine_handle<promise_type> frame) noexcept {
        const auto state = std::move(frame.promise()._state);
        state->task = nullptr;
        frame.destroy();  // the waiters find its guards released
        state->announce();
      }
      void await_resume() noexcept {}
    };
    return Settle{};
  }
  void return_value(T value) { _state->resolve(std::move(value)); }
  void unhandled_exception() { _state->reject(std::current_exception()); }

  template <class U>
  auto await_transform(const Promise<U>& promise) {
    return promise_detail::Tracked(*this, promise_detail::PromiseAwaiter<U>(promise._state));
  }
  template <class... Args>
  auto await_transform(Signal<Args...>& signal) {
    return promise_detail::Tracked(*this, promise_detail::SignalAwaiter<Args...>(signal));
  }
  template <class Awaiter>  // with isReady(), start(Task&), result()
  requires requires(Awaiter awaiter, Task& task) { awaiter.start(task); }
  auto await_transform(Awaiter awaiter) { return promise_detail::Tracked<Awaiter>(*this, std::move(awaiter)); }

 private:
  std::shared_ptr<promise_detail::State<T>> _state;
};

// For the engine: what was begun for an owner while that ended has ended too, and whoever waits for it hears so now.
namespace LateEnds {

inline bool areDue() { return !promise_detail::untold().empty(); }
inline void tell() {
  for (const auto& state : std::exchange(promise_detail::untold(), {})) state->drop();
}
inline void forget() { promise_detail::untold().clear(); }

}  // namespace LateEnds

namespace PromiseUtilities {

// Waits for all and never rejects.
template <class K, class T>
Promise<std::map<K, Result<T>>> Batch(std::map<K, Promise<T>> promises) {
  using Results = std::map<K, Result<T>>;
  return Promise<Results>::create([&promises](Resolver<Results> resolver) {
    if (promises.empty()) return resolver.resolve({});
    struct Collected {
      Results results;
      std::size_t missing;
    };
    const auto collected = std::make_shared<Collected>(Collected{{}, promises.size()});
    const auto add = [collected, resolver](const K& key, Result<T> result) {
      collected->results.emplace(key, std::move(result));
      if (--collected->missing == 0) resolver.resolve(std::move(collected->results));
    };
    for (const auto& [key, promise] : promises) {
      promise.andThen([add, key = key](const T& value) { add(key, Result<T>(value)); });
      promise.catch_([add, key = key](const std::exception_ptr& error) { add(key, Result<T>(error)); });
    }
  });
}

}  // namespace PromiseUtilities

// "Only the newest call counts": asked after every wait whether its turn is still the current one.
class Newest {
 public:
  class Turn {
   public:
    bool isCurrent() const { return *_newest == _number; }

   private:
    friend class Newest;
    explicit Turn(std::shared_ptr<const unsigned long> newest) : _newest(std::move(newest)), _number(*_newest) {}
    std::shared_ptr<const unsigned long> _newest;
    unsigned long _number;
  };
  Turn begin() {
    drop();
    return Turn(_newest);
  }
  void drop() { ++*_newest; }  // makes all stale: flush, sign-out

 private:
  std::shared_ptr<unsigned long> _newest = std::make_shared<unsigned long>(0);
};
