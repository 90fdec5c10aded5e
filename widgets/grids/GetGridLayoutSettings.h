#pragma once

#include "packages/uikivo/GridMetrics.h"

// How many of the app's own cards stand in a row of that width, and how wide each is.
namespace GetGridLayoutSettings {

inline uikivo::GridMetrics Medium(double width, double gap) {
  return uikivo::makeCustomMetricsGetter(2, 160)(width, gap);
}
inline uikivo::GridMetrics Large(double width, double gap) {
  return uikivo::makeCustomMetricsGetter(1, 330)(width, gap);
}
inline uikivo::GridMetrics Small(double width, double gap) {  // one more than of the medium ones
  return uikivo::makeCustomMetricsGetter(Medium(width, gap).itemsPerRow + 1, width)(width, gap);
}

}  // namespace GetGridLayoutSettings
