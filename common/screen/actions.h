#pragma once

#include <string_view>

#include "common/screen/ScreenShape.h"

namespace actions {

struct SetDeviceOrientation {
  static constexpr std::string_view type = "SetDeviceOrientation";
  DeviceOrientationMode deviceOrientation = DeviceOrientationMode::Portrait;
};

}  // namespace actions
