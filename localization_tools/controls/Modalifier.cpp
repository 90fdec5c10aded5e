#include "localization_tools/controls/Modalifier.h"

#include "localization_tools/controls/Label.h"

namespace localization_tools {

using namespace vuxel;

Element Modalifier::render() {
  const auto follow = [this](const Object& place) {
    const Vector2 position = place.get(PositionOnScreen) - props.Window->get(PositionOnScreen);
    later([this, position] { setState(&ModalifierState::ContentPosition, position); });
  };
  const Element place = Frame({Size = WHOLE, changed(PositionOnScreen) = follow});
  const Element curtain =
      TextButton({Size = WHOLE, PressTint = false, Activated = [this] { props.OnClosed(); }},
                 {{"Content", state.ContentPosition ? props.Render(*state.ContentPosition) : nothing}});
  return Fragment({{"Place", place}, {"Portal", Portal(props.Window, {{"Curtain", curtain}})}});
}

}  // namespace localization_tools
