#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct LoadingBarProps {
  int ZIndex = 1;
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

}  // namespace widgets
