#pragma once

#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"

namespace app {

struct ViewportManagerProps {  // from the store
  bool tabBarVisible = true, hasBlur = false;
  engine::Insets inset = {};
  bool operator==(const ViewportManagerProps&) const = default;
};

// Keeps what the store says of the screen true: its size and shape, and what the device's bars and the tab bar take of
// it. Draws nothing.
class ViewportManager : public vuxel::Component<ViewportManagerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;

  void updateViewport() const;
  void updateStatusBar() const;
  void updateInsets() const;

  bool _usesBottomBar = true, _hasShapeByWidth = false;
};

}  // namespace app
