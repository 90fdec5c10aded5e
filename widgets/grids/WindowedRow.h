#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <utility>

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

// Items side by side that scroll to the left, however many: only those in sight exist. Whoever has scrolled keeps
// most of these before their eyes while others come, go and change places.
class WindowedRow : public vuxel::Component<WindowedRowProps, WindowedRowState> {
  void willUpdate(const Props&) override { _before = std::exchange(_places, {}); }
  void didUpdate(const Props& previous, const WindowedRowState&) override;
  vuxel::Element render() override;
  void follow(const Object& frame);

  std::map<std::string, long> _places, _before;  // of the items that exist, by their keys
  const ObjectRef _frame = ObjectRef::slot();
};

}  // namespace widgets
