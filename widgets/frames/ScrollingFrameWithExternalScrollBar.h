#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct ScrollingFrameWithExternalScrollBarProps {
  Attributes attributes = {};
  vuxel::Children children = {};
  bool operator==(const ScrollingFrameWithExternalScrollBarProps&) const = default;
};

// A column that scrolls up and down. Its bar takes no room from the content, and is there only while a mouse is over
// it.
class ScrollingFrameWithExternalScrollBar : public vuxel::Component<ScrollingFrameWithExternalScrollBarProps> {
  vuxel::Element render() override;
  const vuxel::Binding<double> _bar{0};
};

}  // namespace widgets
