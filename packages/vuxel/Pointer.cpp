#include "packages/vuxel/Pointer.h"

#include "engine/input/Input.h"

namespace vuxel {

Attributes Pointer::follow() {
  return {PressTint = false, PointerEntered = [this] { turn(_isOver, true); },
          PointerLeft = [this] { turn(_isOver, false); },
          InputStart =
              [this](const Input& input) {
                turn(_isTouched, true);
                if (input.kind != InputKind::PointerMove) turn(_isPressed, true);
              },
          InputEnd =
              [this](const Input& input) {
                turn(_isTouched, false);
                if (!input.isHoverOnly()) turn(_isPressed, false);
              }};
}

void Pointer::turn(bool& what, bool on) {
  if (std::exchange(what, on) != on) _owner.renderAgain();
}

}  // namespace vuxel
