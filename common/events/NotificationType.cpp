#include "common/events/NotificationType.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"

namespace {

struct HostNumbers {
  std::map<std::string, int> byName;

  HostNumbers() {
    try {
      byName = engine::current().host().native.notificationTypes();
    } catch (const Error&) {  // a host without such a list
    }
  }
};

}  // namespace

std::optional<int> numberOf(NotificationType type) {
  const auto& byName = engine::local<HostNumbers>().byName;
  if (byName.empty()) return static_cast<int>(type);
  const auto found = byName.find(std::string(toText(type)));
  return found == byName.end() ? std::nullopt : std::optional(found->second);
}

void broadcast(NotificationType type, std::string payload) {
  if (const auto number = numberOf(type)) engine::current().host().native.broadcast(std::move(payload), *number);
}
