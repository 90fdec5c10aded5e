#include "engine/host/Device.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/host/Refusals.h"

namespace engine {

std::optional<Platform> platformFromText(std::string_view name) {
  const auto isSame = [&](std::string_view known) { return lowered(known) == lowered(name); };
  const auto found = std::find_if(NAMES<Platform>.begin(), NAMES<Platform>.end(), isSame);
  if (found == NAMES<Platform>.end()) return std::nullopt;
  return static_cast<Platform>(found - NAMES<Platform>.begin());
}

Platform Device::platform() const {
  _refusals.check("device.platform");
  return kind;
}

}  // namespace engine
