#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Enumeration.h"

namespace engine {

class Refusals;

ENUMERATION(Platform, Windows, Mac, Linux, IOS, Android, XboxOne, UWP, None);
constexpr bool isMobile(Platform platform) { return platform == Platform::IOS || platform == Platform::Android; }
std::optional<Platform> platformFromText(std::string_view name);  // any case

class Device {
 public:
  explicit Device(const Refusals& refusals) : _refusals(refusals) {}
  Platform platform() const;  // may fail
  bool isPhone() const { return phone; }
  bool isTenFoot() const { return tenFoot; }
  bool inTool() const { return tool; }
  const std::string& version() const { return clientVersion; }
  const std::string& userAgent() const { return agent; }

  // What the device is; set before the program starts.
  Platform kind = Platform::Linux;
  bool phone = false, tenFoot = false, tool = false;
  std::string clientVersion = "1.0.0", agent = "Kivora/1.0";

 private:
  const Refusals& _refusals;
};

}  // namespace engine
