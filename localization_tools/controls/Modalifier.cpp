/*
 * Renders a frame that stays in the parent's layout to find out where it is, and a curtain in a
 * portal over the window. The frame's position goes into the state, and only then does the curtain
 * get its content.
 */
#include "localization_tools/controls/Modalifier.h"

#include "localization_tools/controls/Label.h"

namespace localization_tools {

using namespace vuxel;

Element Modalifier::render() {
  const auto follow = [this](const Object& place) {
    // Both positions are on the screen, so 140, 90 less a window at 100, 50 gives 40, 40 inside
    // the window.
    const Vector2 position = place.get(PositionOnScreen) - props.window->get(PositionOnScreen);
    later([this, position] { setState(&ModalifierState::contentPosition, position); });
  };
  const Element place = Frame({Size = WHOLE, changed(PositionOnScreen) = follow});
  const Element curtain =
      TextButton({Size = WHOLE, PressTint = false, Activated = [this] { props.onClosed(); }},
                 {{"Content", state.contentPosition ? props.render(*state.contentPosition) : nothing}});
  return Fragment({{"Place", place}, {"Portal", Portal(props.window, {{"Curtain", curtain}})}});
}

}  // namespace localization_tools
