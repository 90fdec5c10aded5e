#pragma once

#include <optional>

#include "packages/vuxel/Component.h"

namespace localization_tools {

struct ModalifierProps {
  ObjectRef window = {};
  Callback<vuxel::Element(Vector2)> render = {};  // given where this stands in the window
  Callback<void()> onClosed = {};                 // a click beside what it renders
  bool operator==(const ModalifierProps&) const = default;
};

struct ModalifierState {
  std::optional<Vector2> contentPosition;  // known a moment after mounting
  bool operator==(const ModalifierState&) const = default;
};

// Shows something on top of a whole window, at its own place there, until a click beside it.
class Modalifier final : public vuxel::Component<ModalifierProps, ModalifierState> {
  vuxel::Element render() override;
};

}  // namespace localization_tools
