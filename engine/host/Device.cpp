#include "engine/host/Device.h"

#include <array>

#include "base/Text.h"
#include "engine/host/Refusals.h"

namespace engine {

namespace {
constexpr std::array<std::string_view, 8> PLATFORMS = {"Windows", "Mac", "Linux", "IOS", "Android", "XboxOne", "UWP", "None"};
}

std::string_view toText(Platform platform) { return PLATFORMS.at(static_cast<std::size_t>(platform)); }

std::optional<Platform> platformFromText(std::string_view name) {
  const auto isSame = [&](std::string_view known) {
    return std::equal(known.begin(), known.end(), name.begin(), name.end(),
                      [](char a, char b) { return toLower(a) == toLower(b); });
  };
  const auto found = std::find_if(PLATFORMS.begin(), PLATFORMS.end(), isSame);
  if (found == PLATFORMS.end()) return std::nullopt;
  return static_cast<Platform>(found - PLATFORMS.begin());
}

Platform Device::platform() const {
  _refusals.check("device.platform");
  return kind;
}

}  // namespace engine
