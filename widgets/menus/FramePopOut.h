#pragma once

#include "packages/vuxel/Component.h"
#include "widgets/menus/Unfolding.h"

namespace widgets {

struct FramePopOutProps {
  vuxel::Element content = {};
  Rect anchor = {};  // what was tapped, on the screen
  Callback<void()> onCancel = {};
  bool isAnimated = false;
  bool operator==(const FramePopOutProps&) const = default;
};

struct FramePopOutState {
  Vector2 room = {};  // all that it may cover
  double contentHeight = 0;
  bool operator==(const FramePopOutState&) const = default;
};

// A box beside what was tapped, with a tip that points there. It stands below or above that, or at its side where the
// content is too high for either. A tap beside it calls `onCancel`.
class FramePopOut : public vuxel::Component<FramePopOutProps, FramePopOutState> {
  void didMount() override { _unfolding.open(); }
  vuxel::Element render() override;
  void close();

  Unfolding _unfolding{[this] { props.onCancel(); }};
};

}  // namespace widgets
