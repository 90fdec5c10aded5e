#pragma once

#include <cstddef>
#include <optional>

#include "packages/vuxel/Component.h"

namespace widgets {

struct GridViewProps {
  std::size_t count = 0;
  Callback<vuxel::Child(std::size_t index)> renderItem = {};  // fills its cell; the key is what it shows, if known
  Vector2 itemSize = {}, gap = {};
  std::optional<std::size_t> numberOfRowsToShow = {};  // at most
  Attributes attributes = {};                          // `HorizontalAlignment` is that of each row
  bool operator==(const GridViewProps&) const = default;
};

struct GridViewState {
  std::size_t itemsPerRow = 0, firstRow = 0, rows = 0;
  bool operator==(const GridViewState&) const = default;
};

// Equal cells in rows, in a page that scrolls up and down, however many: it is as high as all of them, but only those
// on the screen exist.
class GridView : public vuxel::Component<GridViewProps, GridViewState> {
  void init() override;
  void didUpdate(const Props& previous, const GridViewState&) override;
  vuxel::Element render() override;
  void measure();

  const ObjectRef _box = ObjectRef::slot();
};

}  // namespace widgets
