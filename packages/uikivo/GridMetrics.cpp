#include "packages/uikivo/GridMetrics.h"

#include <algorithm>
#include <cmath>

#include "base/Sorted.h"

namespace uikivo {

namespace {

GridMetrics metrics(int leastPerRow, double leastWidth, double width, double gap) {
  constexpr long MOST = 1000;
  const auto perRow = static_cast<int>(floorIndex((width + gap) / (leastWidth + gap), std::max(leastPerRow, 1), MOST));
  return {perRow, std::max(0.0, std::floor((width - gap * (perRow - 1)) / perRow))};
}

}  // namespace

GridMetrics getSmallMetrics(double width, double gap) { return metrics(3, 100, width, gap); }
GridMetrics getMediumMetrics(double width, double gap) { return metrics(2, 150, width, gap); }

MetricsGetter makeCustomMetricsGetter(int minimumItemsPerRow, double minimumItemWidth) {
  return [=](double width, double gap) { return metrics(minimumItemsPerRow, minimumItemWidth, width, gap); };
}

}  // namespace uikivo
