/*
 * Declares a button with a picture and a caption; its colour depends on its props and on the
 * pointer, which it follows through a member of its own.
 */
#pragma once

#include <string>

#include "packages/vuxel/Pointer.h"

namespace localization_tools {

struct IconButtonProps {
  std::string buttonText = {};
  std::string buttonImage = {};
  // A click calls onActivated and leaves this as the owner set it.
  bool activated = false;  // looks pressed
  Callback<void()> onActivated = {};
  bool operator==(const IconButtonProps&) const = default;
};

class IconButton final : public vuxel::Component<IconButtonProps> {
  vuxel::Element render() override;

  vuxel::Pointer _pointer{*this};
};

vuxel::Element LabeledImageButton(std::string labelText, IconButtonProps button);

}  // namespace localization_tools
