#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// A few threads that work while the picture goes on, on what is most urgent first. What is done is taken in a later
// frame; where frames wait for the background (BackgroundOptions), in the next one.
class Workers {
 public:
  // Touches nothing of the engine. What it gives, if anything, runs on the engine's thread, and what it throws is
  // thrown there.
  using Work = std::function<std::function<void()>()>;

  Workers();
  explicit Workers(std::size_t threads) : _most(threads) {}  // 0: only `share`, on the thread that asks
  ~Workers();                                                // what has not begun never does
  Workers(const Workers&) = delete;
  Workers& operator=(const Workers&) = delete;

  std::uint64_t order(std::uint64_t urgency, Work work);  // gives its number
  void urge(std::uint64_t number, std::uint64_t urgency);
  bool finish();  // waits for everything; true if there was anything

  // Runs work(0) to work(count - 1), on this thread too, and waits for all of them. None of them may throw.
  void share(int count, const std::function<void(int)>& work);

 private:
  struct Order {
    std::uint64_t urgency;
    std::uint64_t number;
    bool operator<(const Order& other) const {  // comes first
      return urgency != other.urgency ? urgency > other.urgency : number < other.number;
    }
  };
  std::uint64_t add(std::uint64_t urgency, Work work);
  void run();
  void follow();
  bool isBusy();
  bool take(bool waits);

  const std::size_t _most;  // threads
  std::mutex _mutex;
  std::condition_variable _ordered, _done;
  std::map<Order, Work> _waiting;
  std::map<std::uint64_t, std::uint64_t> _urgencies;      // of those, by number
  std::map<std::uint64_t, std::function<void()>> _ended;  // taken in the order in which it was ordered
  std::uint64_t _lastNumber = 0;
  std::size_t _running = 0;
  bool _isEnding = false;
  bool _isFollowed = false;
  std::vector<std::thread> _threads;
};

}  // namespace engine
