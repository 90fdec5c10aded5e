#pragma once

#include <map>
#include <memory>
#include <string>

#include "common/analytics/Analytics.h"
#include "common/errors/BacktraceReporter.h"
#include "common/errors/ErrorQueue.h"
#include "engine/Owner.h"

// Turns script errors into counters, web-analytics events, time-series points and crash reports, without players' names
// in them. An error that repeats too often is held back.
class UniErrorReporter : public Owner {
 public:
  // With the message, the stack, and the script's path or "".
  using ErrorSignal = Signal<const std::string&, const std::string&, const std::string&>;

  // Without a signal: the engine's. `delete_` stops the crash reporter that it was given, so nobody else may still need
  // that one.
  explicit UniErrorReporter(ErrorSignal* observedSignal = nullptr, std::optional<double> rateLimitIntervalSec = {},
                            std::shared_ptr<BacktraceReporter> backtraceReporter = nullptr);
  ~UniErrorReporter();

  void setCurrentApp(std::string appName) { _currentApp = std::move(appName); }  // in English, for people
  void startQueueTimers();
  void stopQueueTimers();
  void handleError(const std::string& message, const std::string& stack, const std::string& script);
  void delete_();  // stops observing and sends what is queued

  bool verbose = false;
  bool shouldReportDiag = true;
  bool shouldReportGoogleAnalytics = true;
  bool shouldReportInflux = false;

 private:
  struct Event {
    std::string productName, errorMessage, errorStack;
  };

  bool isHeldBack(const std::string& message, const std::string& stack);
  void lowerRates();
  Promise<Done> countDown();

  Analytics _analytics;
  std::string _currentApp = "Unknown";
  const bool _sendsCrashReports;
  ErrorQueue<Event> _queue;
  std::shared_ptr<BacktraceReporter> _backtraceReporter;
  Promise<Done> _countDown;
  Connection _errors, _heartbeat;

  const long _rateLimitThreshold;  // errors of one kind an interval; 0: no limit
  double _rateLimitInterval;
  double _rateLimitNextTick;
  std::map<std::string, long> _rateLimitCounts;
};
