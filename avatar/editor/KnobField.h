#pragma once

#include <optional>
#include <string>

#include "engine/input/Input.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct KnobFieldProps {
  Vector2 at = {};                          // where the knob is, as a share of the field from its upper left corner
  Callback<void(Vector2 at)> onMoved = {};  // where the finger is, also beside the field; nothing: the knob stays
  Callback<void(bool isHeld)> onHeld = {};  // a page around it shall not scroll meanwhile
  std::string knobImage = "AE/Graphic/knob";
  double knobSize = 48;
  Attributes knobAttributes = {};
  vuxel::Children children = {};  // what the knob lies on
  Attributes attributes = {};     // of the field: at least its size
  bool operator==(const KnobFieldProps&) const = default;
};

// A line or an area with a knob, which a finger or the mouse takes along.
class KnobField : public vuxel::Component<KnobFieldProps> {
  vuxel::Element render() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  void willUnmount() override { letGo(); }
  void press(const Input& input);
  void drag(const Input& input) const;
  void release(const Input& input);
  void letGo();

  const ObjectRef _field = ObjectRef::slot();
  std::optional<int> _finger;
};

}  // namespace avatar
