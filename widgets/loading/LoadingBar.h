#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct LoadingBarProps {
  int ZIndex = 1;
  Attributes attributes = {};  // of the pill, which is grey unless they say otherwise
  bool operator==(const LoadingBarProps&) const = default;
};

// A small pill that swings about the middle of what it stands in, while something loads.
class LoadingBar : public vuxel::Component<LoadingBarProps> {
 public:
  void init() override;
  vuxel::Element render() override;

 private:
  void swing();

  vuxel::Binding<Length2> _position{{}}, _size{{}};
};

// The same in the style's colour.
vuxel::Element LoadingBarWithTheme(int zIndex = 1);

}  // namespace widgets
