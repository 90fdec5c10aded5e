#pragma once

#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct FullscreenPageWithSafeAreaProps {
  Color background = {};
  vuxel::Element fullscreenBackground = {};  // in front of that, behind the children
  bool includeStatusBar = false;             // the children keep off the status bar, too
  vuxel::Children children = {};
  // From the store.
  engine::Insets inset = {};
  double statusBarHeight = 0;
  bool operator==(const FullscreenPageWithSafeAreaProps&) const = default;
};

// A page whose background reaches below the device's bars and notches, where its layer ends, and whose children stand
// between them. What lies behind it gets no touches.
class FullscreenPageWithSafeArea : public vuxel::Component<FullscreenPageWithSafeAreaProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
