#include "localization_tools/controls/Modalifier.h"

#include "localization_tools/controls/Layout.h"

namespace localization_tools {

Element Modalifier::render() {
  const auto follow = [this](const Object& place) {
    const Vector2 position = place.get(PositionOnScreen) - props.Window->get(PositionOnScreen);
    later([this, position] { setState([&](ModalifierState& next) { next.ContentPosition = position; }); });
  };
  const Element place = vuxel::Frame({Size = Length2(1, 0, 1, 0), bare(), changed(PositionOnScreen) = follow});
  const Element curtain = vuxel::TextButton(
      {Size = Length2(1, 0, 1, 0), bare(), PressTint = false, Activated = [this] { props.OnClosed(); }},
      {{"Content", state.ContentPosition ? props.Render(*state.ContentPosition) : vuxel::nothing}});
  return vuxel::Fragment({{"Place", place}, {"Portal", vuxel::Portal(props.Window, {{"Curtain", curtain}})}});
}

}  // namespace localization_tools
