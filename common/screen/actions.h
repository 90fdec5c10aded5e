#pragma once

#include <string>
#include <string_view>

#include "common/screen/ScreenShape.h"
#include "engine/Values.h"
#include "engine/host/Device.h"
#include "engine/host/Screen.h"

namespace actions {

struct SetDeviceOrientation {
  static constexpr std::string_view type = "SetDeviceOrientation";
  DeviceOrientationMode deviceOrientation = DeviceOrientationMode::Portrait;
};
struct SetScreenSize {
  static constexpr std::string_view type = "SetScreenSize";
  Vector2 screenSize;
};
struct SetFormFactor {
  static constexpr std::string_view type = "SetFormFactor";
  FormFactor formFactor = FormFactor::UNKNOWN;
};
struct SetStatusBarHeight {
  static constexpr std::string_view type = "SetStatusBarHeight";
  double statusBarHeight = 0;
};
struct SetTopBarHeight {
  static constexpr std::string_view type = "SetTopBarHeight";
  double topBarHeight = 0;
};
struct SetGlobalGuiInset {
  static constexpr std::string_view type = "SetGlobalGuiInset";
  engine::Insets inset;
};
struct SetGlobalContextMenuInset {
  static constexpr std::string_view type = "SetGlobalContextMenuInset";
  engine::Insets inset;
};
struct SetTabBarVisible {
  static constexpr std::string_view type = "SetTabBarVisible";
  bool isVisible = true;
};
struct SetPlatform {
  static constexpr std::string_view type = "SetPlatform";
  engine::Platform platform = engine::Platform::IOS;
};
struct SetScreenGuiBlur {
  static constexpr std::string_view type = "SetScreenGuiBlur";
  std::string source;  // each keeps one request at the most
  bool blur = false;
  int displayOrder = 0;  // layers below it are blurred
};

}  // namespace actions
