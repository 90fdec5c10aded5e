#include "engine/host/Analytics.h"

#include <utility>

#include "base/Text.h"

namespace engine {

void AnalyticsService::counter(const std::string& name, double amount) {
  sent.fireGuarded({.call = "counter", .name = name, .value = amount});
}

void AnalyticsService::statistic(const std::string& name, double value) {
  sent.fireGuarded({.call = "statistic", .name = name, .value = value});
}

void AnalyticsService::event(const std::string& target, const std::string& context, const std::string& name,
                             Fields fields) {
  sent.fireGuarded({"event", target, context, name, std::move(fields)});
}

void AnalyticsService::eventNow(const std::string& target, const std::string& context, const std::string& name,
                                Fields fields) {
  sent.fireGuarded({"eventNow", target, context, name, std::move(fields)});
}

void AnalyticsService::eventLater(const std::string& target, const std::string& context, const std::string& name,
                                  Fields fields) {
  sent.fireGuarded({"eventLater", target, context, name, std::move(fields)});
}

void AnalyticsService::eventBatched(const std::string& target, const std::string& context, const std::string& name,
                                    Fields fields) {
  _batches[target].push_back({"eventBatched", target, context, name, std::move(fields)});
}

void AnalyticsService::release(const std::string& target) {
  for (const Entry& entry : std::exchange(_batches[target], {})) sent.fireGuarded(entry);
}

void AnalyticsService::heartbeatFields(Fields fields) {
  sent.fireGuarded({.call = "heartbeatFields", .fields = std::move(fields)});
}

void AnalyticsService::webEvent(const std::string& category, const std::string& action,
                                const std::optional<std::string>& label, std::optional<double> value) {
  Entry entry{.call = "webEvent", .context = category, .name = action, .value = value.value_or(0)};
  if (label) entry.fields.emplace("label", *label);
  if (value) entry.fields.emplace("value", numberText(*value));
  sent.fireGuarded(entry);
}

void AnalyticsService::series(const std::string& name, Fields fields, double throttle) {
  sent.fireGuarded({.call = "series", .name = name, .fields = std::move(fields), .value = throttle});
}

void AnalyticsService::measure(const std::string& feature, const std::string& name, double value) {
  sent.fireGuarded({.call = "measure", .context = feature, .name = name, .value = value});
}

}  // namespace engine
