#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/Signal.h"

class Engine;
namespace engine {
class AnalyticsService;
}

// The four ways in which programs report usage and health. Each reporter throws while it is disabled.
namespace analytics {

using Fields = std::map<std::string, std::string>;

std::string platformTarget();  // "client", "mobile", "console": sent with every event

class Reporter {
 public:
  explicit Reporter(engine::AnalyticsService& service) : _service(service) {}
  void setEnabled(bool isEnabled) { _isEnabled = isEnabled; }

 protected:
  engine::AnalyticsService& service() const;  // throws while disabled

 private:
  engine::AnalyticsService& _service;
  bool _isEnabled = true;
};

class Diag : public Reporter {  // ephemeral counters and statistics
 public:
  using Reporter::Reporter;
  void reportCounter(const std::string& counterName, double amount) const;  // "Xbox-" stands before it on that console
  void reportStats(const std::string& category, double value) const;
};

class EventStream : public Reporter {
 public:
  using Reporter::Reporter;
  void setKVREvent(const std::string& eventContext, const std::string& eventName, Fields additionalArgs = {}) const;
  void setKVREventStream(const std::string& eventContext, const std::string& eventName,
                         Fields additionalArgs = {}) const;
  void releaseKVREventStream() const;  // the batch never goes by itself
  void sendEventDeferred(const std::string& eventContext, const std::string& eventName,
                         Fields additionalArgs = {}) const;
  void sendEventImmediately(const std::string& eventContext, const std::string& eventName,
                            Fields additionalArgs = {}) const;
  void updateHeartbeatObject(Fields additionalArgs = {}) const;
};

// Events that the web analytics service adds up by category, action and label.
class GoogleAnalytics : public Reporter {
 public:
  using Reporter::Reporter;
  void trackEvent(const std::string& category, const std::string& action, const std::optional<std::string>& label = {},
                  std::optional<double> value = {}) const;
};

class Influx : public Reporter {  // points of a time series, kept with a chance of `throttlingPercent` in 10000
 public:
  using Reporter::Reporter;
  void reportSeries(const std::string& seriesName, Fields additionalArgs, double throttlingPercent) const;
};

}  // namespace analytics

class Analytics {
 public:
  explicit Analytics(engine::AnalyticsService& service)
      : Diag(service), EventStream(service), GoogleAnalytics(service), InfluxDb(service) {}
  Analytics();              // over the engine's own service
  static Analytics mock();  // sends nothing

  analytics::Diag Diag;
  analytics::EventStream EventStream;
  analytics::GoogleAnalytics GoogleAnalytics;
  analytics::Influx InfluxDb;

 private:
  std::shared_ptr<engine::AnalyticsService> _own;  // of a mock
};

// The chat's older reporter: batches events, and releases them by itself 10 s after the first one.
class BatchedEventStream {
 public:
  explicit BatchedEventStream(std::string platformTarget = analytics::platformTarget());
  BatchedEventStream(const BatchedEventStream&) = delete;
  BatchedEventStream& operator=(const BatchedEventStream&) = delete;
  void setKVREventStream(const std::string& eventContext, const std::string& eventName,
                         analytics::Fields additionalArgs = {});
  void releaseKVREventStream();

 private:
  std::string _platformTarget;
  std::optional<double> _batchBegan;
  Connection _watch;
};
