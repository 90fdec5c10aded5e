#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/Signal.h"

namespace engine {

// The host's reporting. Whoever carries the reports on, or reads them, listens to `sent`.
class AnalyticsService {
 public:
  using Fields = std::map<std::string, std::string>;
  struct Entry {
    std::string call = {};  // "counter", "event", "eventNow", ...
    std::string target = {}, context = {}, name = {};
    Fields fields = {};
    double value = 0;
    bool operator==(const Entry&) const = default;
  };

  void counter(const std::string& name, double amount);
  void statistic(const std::string& name, double value);
  void event(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void eventNow(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void eventLater(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void eventBatched(const std::string& target, const std::string& context, const std::string& name, Fields fields);
  void release(const std::string& target);  // sends the target's batch, which never goes by itself
  void heartbeatFields(Fields fields);
  void webEvent(const std::string& category, const std::string& action, const std::optional<std::string>& label,
                std::optional<double> value);
  void series(const std::string& name, Fields fields, double throttle);
  void measure(const std::string& feature, const std::string& name, double value);

  Signal<const Entry&> sent;  // in order

 private:
  std::map<std::string, std::vector<Entry>> _batches;
};

}  // namespace engine
