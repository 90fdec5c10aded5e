#pragma once

#include <functional>
#include <map>
#include <string>

#include "base/Error.h"
#include "base/Signal.h"
#include "engine/Engine.h"

struct ErrorQueueOptions {
  double queueTimeLimit = 30;  // in seconds, counted in frames
  int queueErrorLimit = 30;
  int queueKeyLimit = 10;
};

// Holds errors back so that a flood of them becomes a few reports: one for each key, of the first error that had it and
// how many followed. They leave together when one of the limits is reached.
template <class Data>
class ErrorQueue {
 public:
  using ReportMethod = std::function<void(const std::string& errorKey, const Data& errorData, int errorCount)>;

  explicit ErrorQueue(ReportMethod reportMethod, ErrorQueueOptions options = {})
      : _reportMethod(std::move(reportMethod)), _options(options) {
    if (!(options.queueTimeLimit > 0) || options.queueErrorLimit <= 0 || options.queueKeyLimit <= 0) {
      throw Error("The limits of an error queue must be above 0");
    }
  }

  ErrorQueue(const ErrorQueue&) = delete;
  ErrorQueue& operator=(const ErrorQueue&) = delete;

  bool hasError(const std::string& errorKey) const { return _errors.contains(errorKey); }

  // An empty key is ignored. Flushes at once when that makes the queue ready.
  void addError(const std::string& errorKey, const Data& errorData) {
    if (errorKey.empty()) return;
    ++_errors.try_emplace(errorKey, Entry{errorData}).first->second.count;
    ++_totalErrorCount;
    if (isReadyToReport()) reportAllErrors();
  }

  bool isReadyToReport() const {
    return static_cast<int>(_errors.size()) >= _options.queueKeyLimit || _totalErrorCount >= _options.queueErrorLimit ||
           (_totalErrorCount > 0 && _runningTime >= _options.queueTimeLimit);
  }

  // One report that throws does not lose the others: the first error is thrown again at the end.
  void reportAllErrors() {
    const auto errors = std::exchange(_errors, {});
    _totalErrorCount = 0;
    _runningTime = 0;
    ++_flushes;
    std::exception_ptr first;
    for (const auto& [key, entry] : errors) {
      try {
        _reportMethod(key, entry.data, entry.count);
      } catch (...) {
        if (!first) first = std::current_exception();
      }
    }
    if (first) std::rethrow_exception(first);
  }
  int flushes() const { return _flushes; }

  void startTimer() {
    if (_isTiming) return;
    _isTiming = true;
    _runningTime = 0;
    _timer = engine::current().heartbeat.connect([this](double dt) {
      _runningTime += dt;
      if (isReadyToReport()) reportAllErrors();
    });
  }
  void stopTimer() {
    if (!std::exchange(_isTiming, false)) return;
    _timer.disconnect();
    _runningTime = 0;
  }

 private:
  struct Entry {
    Data data;
    int count = 0;
  };

  ReportMethod _reportMethod;
  ErrorQueueOptions _options;
  std::map<std::string, Entry> _errors;
  int _totalErrorCount = 0;
  int _flushes = 0;
  double _runningTime = 0;
  bool _isTiming = false;
  Connection _timer;
};
