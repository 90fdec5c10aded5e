#pragma once

#include <algorithm>
#include <utility>

#include "base/Signal.h"
#include "engine/Tasks.h"

// For whoever taps a retry: what they wait for may itself wait for its next try, which then begins at once.
void tryAgainNow();

// `co_await RetryPause(8)` between two tries: cut short when somebody taps a retry, or the connection returns. It gives
// whether it was.
class RetryPause {
 public:
  explicit RetryPause(double seconds, bool endsWithConnection = true)
      : _seconds(seconds), _endsWithConnection(endsWithConnection) {}
  RetryPause(RetryPause&& other) noexcept
      : _seconds(other._seconds), _endsWithConnection(other._endsWithConnection) {}  // moved only before it starts
  ~RetryPause() { _timer.cancel(); }
  bool isReady() const { return false; }
  void start(Task& task);
  bool result() const { return _isCutShort; }

 private:
  double _seconds;
  bool _endsWithConnection;
  bool _isCutShort = false;
  Timer _timer;
  Connection _asked, _connected;
};

// `co_await pauses.next()` between many: each is twice as long as the one before, up to half a minute.
class RetryPauses {
 public:
  RetryPause next() { return RetryPause(std::exchange(_seconds, std::min(2 * _seconds, LONGEST))); }

 private:
  static constexpr double FIRST = 2, LONGEST = 30;
  double _seconds = FIRST;
};
