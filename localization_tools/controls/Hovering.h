#pragma once

#include "packages/vuxel/Component.h"

namespace localization_tools {

struct HoverState {
  bool Hovered = false;
  bool operator==(const HoverState&) const = default;
};

// A control that looks different while the pointer is over it.
template <class Props>
class Hovering : public vuxel::Component<Props, HoverState> {
 protected:
  Attributes followPointer() {
    return {PressTint = false, PointerEntered = [this] { hover(true); }, PointerLeft = [this] { hover(false); }};
  }

 private:
  void hover(bool isOver) {
    this->setState([&](HoverState& next) { next.Hovered = isOver; });
  }
};

}  // namespace localization_tools
