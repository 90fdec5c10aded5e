#include "common/analytics/Analytics.h"

#include "base/Error.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace {

engine::Platform devicePlatform() {
  try {
    return engine::current().host().device.platform();
  } catch (const Error&) {  // no reason not to report
    return engine::Platform::None;
  }
}

}  // namespace

namespace analytics {

std::string platformTarget() {
  switch (const engine::Platform platform = devicePlatform()) {
    case engine::Platform::Windows:
    case engine::Platform::Mac: return "client";
    case engine::Platform::IOS:
    case engine::Platform::Android:
    case engine::Platform::UWP: return "mobile";
    case engine::Platform::XboxOne: return "console";
    default: return "unknownUni" + std::string(toText(platform));
  }
}

engine::AnalyticsService& Reporter::service() const {
  if (!_isEnabled) throw Error("This reporting service is disabled");
  return _service;
}

void Diag::reportCounter(const std::string& counterName, double amount) const {
  const bool isXbox = devicePlatform() == engine::Platform::XboxOne;
  service().counter((isXbox ? "Xbox-" : "") + counterName, amount);
}

void Diag::reportStats(const std::string& category, double value) const { service().statistic(category, value); }

void EventStream::setKVREvent(const std::string& eventContext, const std::string& eventName,
                              Fields additionalArgs) const {
  service().event(platformTarget(), eventContext, eventName, std::move(additionalArgs));
}
void EventStream::setKVREventStream(const std::string& eventContext, const std::string& eventName,
                                    Fields additionalArgs) const {
  service().eventBatched(platformTarget(), eventContext, eventName, std::move(additionalArgs));
}
void EventStream::releaseKVREventStream() const { service().release(platformTarget()); }
void EventStream::sendEventDeferred(const std::string& eventContext, const std::string& eventName,
                                    Fields additionalArgs) const {
  service().eventLater(platformTarget(), eventContext, eventName, std::move(additionalArgs));
}
void EventStream::sendEventImmediately(const std::string& eventContext, const std::string& eventName,
                                       Fields additionalArgs) const {
  service().eventNow(platformTarget(), eventContext, eventName, std::move(additionalArgs));
}
void EventStream::updateHeartbeatObject(Fields additionalArgs) const {
  service().heartbeatFields(std::move(additionalArgs));
}

void GoogleAnalytics::trackEvent(const std::string& category, const std::string& action,
                                 const std::optional<std::string>& label, std::optional<double> value) const {
  if (value && *value < 0) throw Error("Expected value must not be a negative value");
  service().webEvent(category, action, label, value);
}

void Influx::reportSeries(const std::string& seriesName, Fields additionalArgs, double throttlingPercent) const {
  if (!(throttlingPercent >= 0 && throttlingPercent <= 10000))
    throw Error("throttlingPercent must be between 0 - 10,000");
  service().series(seriesName, std::move(additionalArgs), throttlingPercent);
}

}  // namespace analytics

Analytics::Analytics() : Analytics(engine::current().host().analytics) {}

Analytics Analytics::mock() {
  auto unheard = std::make_shared<engine::AnalyticsService>();
  Analytics hub(*unheard);
  hub._own = std::move(unheard);
  return hub;
}

BatchedEventStream::BatchedEventStream(std::string platformTarget) : _platformTarget(std::move(platformTarget)) {}

void BatchedEventStream::setKVREventStream(const std::string& eventContext, const std::string& eventName,
                                           analytics::Fields additionalArgs) {
  constexpr double RELEASE_AFTER = 10;  // seconds
  Engine& engine = engine::current();
  engine.host().analytics.eventBatched(_platformTarget, eventContext, eventName, std::move(additionalArgs));
  if (_batchBegan) return;
  _batchBegan = engine.now();
  _watch = engine.heartbeat.connect([this, &engine](double) {
    if (_batchBegan && engine.now() - *_batchBegan > RELEASE_AFTER) releaseKVREventStream();
  });
}

void BatchedEventStream::releaseKVREventStream() {
  engine::current().host().analytics.release(_platformTarget);
  _batchBegan.reset();
  _watch.disconnect();
}
