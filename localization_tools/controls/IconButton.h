#pragma once

#include <string>

#include "localization_tools/controls/Hovering.h"

namespace localization_tools {

struct IconButtonProps {
  std::string ButtonText = {};
  std::string ButtonImage = {};
  bool Activated = false;  // looks pressed
  Callback<void()> OnActivated = {};
  bool operator==(const IconButtonProps&) const = default;
};

class IconButton final : public Hovering<IconButtonProps> {
  vuxel::Element render() override;
};

vuxel::Element LabeledImageButton(std::string labelText, IconButtonProps button);

}  // namespace localization_tools
