#include "engine/Workers.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <utility>

#include "engine/Background.h"

namespace engine {

namespace {

std::size_t mostThreads() {  // the picture needs the processor too
  static const unsigned MOST = std::clamp(std::thread::hardware_concurrency() / 3, 1U, 4U);  // asking takes long
  return MOST;
}

}  // namespace

Workers::Workers() : _most(mostThreads()) {}

Workers::~Workers() {
  {
    const std::lock_guard lock(_mutex);
    _isEnding = true;
  }
  _ordered.notify_all();
  for (std::thread& thread : _threads) thread.join();
}

std::uint64_t Workers::order(std::uint64_t urgency, Work work) {
  follow();
  return add(urgency, std::move(work));
}

std::uint64_t Workers::add(std::uint64_t urgency, Work work) {
  const std::lock_guard lock(_mutex);
  _waiting[{urgency, ++_lastNumber}] = std::move(work);
  _urgencies[_lastNumber] = urgency;
  if (_threads.size() < std::min(_most, _waiting.size() + _running)) _threads.emplace_back([this] { run(); });
  _ordered.notify_one();
  return _lastNumber;
}

void Workers::share(int count, const std::function<void(int)>& work) {
  struct Parts {
    std::atomic<int> next = 0, ended = 0;
  };
  const auto take = [parts = std::make_shared<Parts>(), count, &work] {  // who comes late finds no part, and no work
    for (int part = parts->next++; part < count; part = parts->next++) {
      work(part);
      ++parts->ended;
      parts->ended.notify_one();
    }
    return parts;
  };
  for (std::size_t i = 0; i < _most && count > 1; ++i) {
    add(~std::uint64_t(), [take] {
      take();
      return nullptr;
    });
  }
  const auto parts = take();
  for (int ended = parts->ended; ended < count; ended = parts->ended) parts->ended.wait(ended);
}

void Workers::urge(std::uint64_t number, std::uint64_t urgency) {
  const std::lock_guard lock(_mutex);
  const auto known = _urgencies.find(number);
  if (known == _urgencies.end() || known->second == urgency) return;
  auto order = _waiting.extract({known->second, number});
  known->second = order.key().urgency = urgency;
  _waiting.insert(std::move(order));
}

bool Workers::finish() { return take(true); }

void Workers::follow() {
  if (std::exchange(_isFollowed, true)) return;
  later([this] {
    take(local<BackgroundOptions>().isAwaited);
    _isFollowed = false;
    if (isBusy()) follow();
  });
}

bool Workers::isBusy() {
  const std::lock_guard lock(_mutex);
  return _running > 0 || !_waiting.empty() || !_ended.empty();
}

bool Workers::take(bool waits) {
  std::unique_lock lock(_mutex);
  if (waits) _done.wait(lock, [this] { return _running == 0 && _waiting.empty(); });
  const auto ended = std::exchange(_ended, {});
  lock.unlock();
  for (const auto& [number, end] : ended) guarded(end);
  return !ended.empty();
}

void Workers::run() {
  std::unique_lock lock(_mutex);
  while (true) {
    _ordered.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
    if (_isEnding) return;
    auto next = _waiting.extract(_waiting.begin());
    const std::uint64_t number = next.key().number;
    Work work = std::move(next.mapped());
    _urgencies.erase(number);
    ++_running;
    lock.unlock();
    std::function<void()> end;
    try {
      end = work();
    } catch (...) {
      end = [error = std::current_exception()] { std::rethrow_exception(error); };
    }
    work = nullptr;
    lock.lock();
    if (end) _ended[number] = std::move(end);
    --_running;
    _done.notify_all();
  }
}

}  // namespace engine
