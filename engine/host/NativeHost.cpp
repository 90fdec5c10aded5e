#include "engine/host/NativeHost.h"

#include "engine/host/Refusals.h"

namespace engine {

void NativeHost::broadcast(std::string payload, int type) { broadcasted.fireGuarded({std::move(payload), type}); }

std::map<std::string, int> NativeHost::notificationTypes() const {
  _refusals.check("host.notificationTypes");
  return _types;
}

void NativeHost::actionTaken(const std::string& kind) { action.fireGuarded("taken", kind); }

void NativeHost::actionEnabled(const std::string& kind) { action.fireGuarded("enabled", kind); }

}  // namespace engine
