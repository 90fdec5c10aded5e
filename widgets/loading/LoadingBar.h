#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace widgets {

struct LoadingBarProps {
  int zIndex = 1;
  Attributes attributes = {};  // of the pill, which is grey unless they say otherwise
  bool operator==(const LoadingBarProps&) const = default;
};

// A small pill that swings about the middle of what it stands in, while something loads.
class LoadingBar : public vuxel::Component<LoadingBarProps> {
  void init() override { swing(); }
  vuxel::Element render() override;

  void swing();
  const vuxel::Binding<Length2> _position{{}}, _size{{}};
  const vuxel::WhileSeen _frames{[this](double) { swing(); }};
};

// The same in the style's colour.
vuxel::Element LoadingBarWithTheme(int zIndex = 1);

}  // namespace widgets
