#pragma once

#include <string>

#include "common/screen/ScreenShape.h"
#include "engine/Values.h"
#include "engine/host/Device.h"
#include "engine/host/Screen.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

struct TopBarHeights {
  double topBarHeight = 0;     // with the status bar and the site's message
  double statusBarHeight = 0;  // the device's
  bool operator==(const TopBarHeights&) const = default;
};

struct ScreenBlur {
  immo::Map<std::string, int> details;  // who asks for it, below which display order
  bool hasBlur() const { return !details.empty(); }
  int blurDisplayOrder() const;  // the highest of them
  bool isAbove(int displayOrder) const { return hasBlur() && displayOrder >= blurDisplayOrder(); }
  bool operator==(const ScreenBlur&) const = default;
};

namespace slices {
extern const kelta::Slice<Vector2> ScreenSize;
extern const kelta::Slice<DeviceOrientationMode> DeviceOrientation;
extern const kelta::Slice<::FormFactor> FormFactor;
extern const kelta::Slice<engine::Platform> Platform;
extern const kelta::Slice<TopBarHeights> TopBar;
extern const kelta::Slice<bool> TabBarVisible;
extern const kelta::Slice<ScreenBlur> ScreenGuiBlur;
extern const kelta::Slice<engine::Insets> GlobalGuiInset;          // the app draws within it
extern const kelta::Slice<engine::Insets> GlobalContextMenuInset;  // menus and sheets keep it free
}  // namespace slices
