#pragma once

#include <cstddef>

#include "base/Callback.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct WindowedRowProps {
  std::size_t count = 0;
  Vector2 itemSize = {};
  double gap = 0;
  double margin = 0;  // before the first and after the last item; what scrolls by is seen in it
  Callback<vuxel::Child(std::size_t index)> renderItem = {};  // the key is what it shows, if known
  Callback<void()> onNearEnd = {};  // whenever the row moves less than a thousand pixels from its end
  bool operator==(const WindowedRowProps&) const = default;
};

struct WindowedRowState {
  std::size_t first = 0, size = 0;
  bool operator==(const WindowedRowState&) const = default;
};

// Items side by side that scroll to the left, however many: only those in sight exist.
class WindowedRow : public vuxel::Component<WindowedRowProps, WindowedRowState> {
  vuxel::Element render() override;
  void follow(const Object& frame);
};

}  // namespace widgets
