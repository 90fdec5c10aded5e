#include "common/screen/slices.h"

#include <algorithm>

#include "common/screen/actions.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/handlers.h"

using kelta::put;

const kelta::Slice<Vector2> slices::ScreenSize{"ScreenSize", {}, put(&actions::SetScreenSize::screenSize)};
const kelta::Slice<DeviceOrientationMode> slices::DeviceOrientation{
    "DeviceOrientation", DeviceOrientationMode::Portrait, put(&actions::SetDeviceOrientation::deviceOrientation)};
const kelta::Slice<FormFactor> slices::FormFactor{"FormFactor", FormFactor::UNKNOWN,
                                                  put(&actions::SetFormFactor::formFactor)};
// Starts as the device's, so that it holds again after a reset of the store.
const kelta::Slice<engine::Platform> slices::Platform{"Platform", engine::Platform::IOS,
                                                      [] { return engine::current().host().device.platform(); },
                                                      put(&actions::SetPlatform::platform)};
const kelta::Slice<TopBarHeights> slices::TopBar{
    "TopBar",
    {},
    put(&TopBarHeights::topBarHeight, &actions::SetTopBarHeight::topBarHeight),
    put(&TopBarHeights::statusBarHeight, &actions::SetStatusBarHeight::statusBarHeight)};
const kelta::Slice<bool> slices::TabBarVisible{"TabBarVisible", true, put(&actions::SetTabBarVisible::isVisible)};
const kelta::Slice<engine::Insets> slices::GlobalGuiInset{
    "GlobalGuiInset", {}, put(&actions::SetGlobalGuiInset::inset)};
const kelta::Slice<engine::Insets> slices::GlobalContextMenuInset{
    "GlobalContextMenuInset", {}, put(&actions::SetGlobalContextMenuInset::inset)};

int ScreenBlur::blurDisplayOrder() const {
  int highest = 0;
  for (const auto& [source, displayOrder] : details) highest = std::max(highest, displayOrder);
  return highest;
}

const kelta::Slice<ScreenBlur> slices::ScreenGuiBlur{
    "ScreenGuiBlur", {}, [](const ScreenBlur& now, const actions::SetScreenGuiBlur& action) {
      if (action.blur) return ScreenBlur{now.details.set(action.source, action.displayOrder)};
      return now.details.contains(action.source) ? ScreenBlur{now.details.erase(action.source)} : now;
    }};
