#include "app/host_events/ViewportManager.h"

#include "common/configuration/PolicyProvider.h"
#include "common/events/NotificationType.h"
#include "common/screen/BarSizes.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

namespace {

engine::Screen& screen() { return engine::current().host().screen; }

// What the device itself takes of the bottom edge.
double getScreenBottomInset() {
  const double navigationBar = screen().navigationBar.get().y;
  return navigationBar > 0 ? navigationBar : screen().safeZone.get().bottom;
}

}  // namespace

void ViewportManager::mapState(const kelta::State& store, Props& props) {
  props.tabBarVisible = store[slices::TabBarVisible];
  props.hasBlur = store[slices::ScreenGuiBlur].hasBlur();
  props.inset = store[slices::GlobalGuiInset];
}

void ViewportManager::init() {
  listen(screen().viewport.changed, [this] { updateViewport(); });
  listen(screen().statusBar.changed, [this] { updateStatusBar(); });
  listen(screen().bottomBar.changed, [this] { updateInsets(); });
  listen(screen().rightBar.changed, [this] { updateInsets(); });
  listen(screen().navigationBar.changed, [this] { updateInsets(); });
  listen(screen().safeZone.changed, [this] { updateInsets(); });
}

vuxel::Element ViewportManager::render() {
  _usesBottomBar = policy().getUseBottomBar();
  _hasShapeByWidth = policy().getUseWidthBasedFormFactorRule();
  return vuxel::nothing;
}

void ViewportManager::didMount() {
  if (!_usesBottomBar) broadcast(NotificationType::HIDE_TAB_BAR);
  updateViewport();
  updateStatusBar();
  updateInsets();
}

void ViewportManager::didUpdate(const Props& previous, const vuxel::NoState&) {
  if (props.tabBarVisible != previous.tabBarVisible) updateInsets();
  if (props.inset != previous.inset) screen().inset.set(props.inset);
  if (props.hasBlur != previous.hasBlur) screen().setBlur(props.hasBlur);
}

void ViewportManager::updateViewport() const {
  const Vector2 size = screen().viewport.get();
  if (size.x <= 1 || size.y <= 1) return;  // not yet real
  dispatch(actions::SetScreenSize{size});
  dispatch(actions::SetDeviceOrientation{orientationOf(size)});
  dispatch(actions::SetFormFactor{formFactorOf(size, _hasShapeByWidth)});
}

void ViewportManager::updateStatusBar() const { dispatch(actions::SetStatusBarHeight{screen().statusBar.get().y}); }

void ViewportManager::updateInsets() const {
  const double right = screen().rightBar.get().x, bottom = getScreenBottomInset();
  const double bar = _usesBottomBar && props.tabBarVisible ? Constants::BOTTOM_BAR_SIZE : 0;
  dispatch(actions::SetGlobalContextMenuInset{{.right = right, .bottom = bottom}});
  dispatch(actions::SetGlobalGuiInset{{.right = right, .bottom = bar + bottom}});
}

}  // namespace app
