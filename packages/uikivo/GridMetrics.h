#pragma once

#include <functional>

namespace uikivo {

// As many columns of equal cells as fit a width, but never fewer than a least number.
struct GridMetrics {
  int itemsPerRow = 1;
  double itemWidth = 0;
  bool operator==(const GridMetrics&) const = default;
};
using MetricsGetter = std::function<GridMetrics(double width, double gap)>;

GridMetrics getSmallMetrics(double width, double gap);
GridMetrics getMediumMetrics(double width, double gap);
MetricsGetter makeCustomMetricsGetter(int minimumItemsPerRow, double minimumItemWidth);

}  // namespace uikivo
