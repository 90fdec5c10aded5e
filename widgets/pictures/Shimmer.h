#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace widgets {

struct ShimmerAnimationProps {
  double shimmerSpeed = 2;     // in widths of the area a second; 0: no light is seen
  double shimmerScale = 2;     // how many times as high as the area the light is
  Attributes attributes = {};  // of the area, which fills its parent unless they say otherwise
  bool operator==(const ShimmerAnimationProps&) const = default;
};

// A light that runs over an area from left to right, again and again, while something loads.
class ShimmerAnimation : public vuxel::Component<ShimmerAnimationProps> {
  void init() override { move(0); }
  vuxel::Element render() override;

  void move(double seconds);
  double _way = 0;  // of the light: from 0 to 1
  const vuxel::Binding<Length2> _place{{}};
  const vuxel::WhileSeen _frames{[this](double seconds) { move(seconds); }};
};

// Stands where a text or a picture will be: `ShimmerPanel({Size = {HALF, 16}})`.
vuxel::Element ShimmerPanel(const Attributes& attributes = {});

}  // namespace widgets
