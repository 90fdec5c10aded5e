#pragma once

#include <map>
#include <string>

#include "base/Signal.h"
#include "engine/Live.h"

namespace engine {

class Refusals;

// The application around the program: takes its broadcasts, sends it events.
class NativeHost {
 public:
  explicit NativeHost(const Refusals& refusals) : _refusals(refusals) {}

  struct Broadcast {
    std::string payload;
    int type = 0;
    bool operator==(const Broadcast&) const = default;
  };
  void broadcast(std::string payload, int type);         // synchronous
  std::map<std::string, int> notificationTypes() const;  // by name; may lack one, may fail
  void setNotificationTypes(std::map<std::string, int> types) { _types = std::move(types); }
  void actionTaken(const std::string& kind);
  void actionEnabled(const std::string& kind);

  Live<std::string> theme{{}};    // any text, any case
  bool gameDetailsInApp = false;  // the host leaves a game's details to the app
  Signal<const std::string&, const std::string&, const std::string&> event;  // namespace, type, detail: outside text
  // The realtime connection: its hub, state, number, numbers.
  Signal<const std::string&, const std::string&, const std::string&, const std::string&> connection;
  Signal<const Broadcast&> broadcasted;
  Signal<const std::string&, const std::string&> action;  // "taken" or "enabled", kind

 private:
  const Refusals& _refusals;
  std::map<std::string, int> _types;
};

}  // namespace engine
