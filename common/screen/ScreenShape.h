#pragma once

#include "base/Enumeration.h"
#include "engine/Values.h"

ENUMERATION(DeviceOrientationMode, Portrait, Landscape);
ENUMERATION(FormFactor, UNKNOWN, WIDE, COMPACT);  // UNKNOWN: not yet measured

constexpr DeviceOrientationMode orientationOf(Vector2 viewport) {
  return viewport.x > viewport.y ? DeviceOrientationMode::Landscape : DeviceOrientationMode::Portrait;
}

constexpr FormFactor formFactorOf(Vector2 viewport, bool byWidth) {
  constexpr double WIDE_WIDTH = 600;
  const bool isCompact = byWidth ? viewport.x < WIDE_WIDTH : viewport.y > viewport.x;
  return isCompact ? FormFactor::COMPACT : FormFactor::WIDE;
}
