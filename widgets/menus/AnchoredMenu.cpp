#include "widgets/menus/AnchoredMenu.h"

#include "common/screen/slices.h"
#include "widgets/menus/FramePopOut.h"
#include "widgets/menus/FramePopup.h"

namespace widgets {

using namespace vuxel;

void AnchoredMenu::mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

Element AnchoredMenu::render() {
  if (props.formFactor == FormFactor::WIDE)
    return make<FramePopOut>({.content = props.content, .anchor = props.anchor, .onCancel = props.onCancel});
  return make<FramePopup>(
      {.content = props.content, .onCancel = props.onCancel, .enableCancelButton = props.enableCancelButton});
}

Rect anchorAt(const Object& tapped) {
  const Vector2 corner = tapped.get(PositionOnScreen);
  return {corner, corner + tapped.get(SizeOnScreen)};
}

}  // namespace widgets
