#pragma once

#include <string>

#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace widgets {

struct GenericIconButtonProps {
  std::string iconImage = {};
  double iconSize = 36;
  bool isChecked = false;             // a vote that was given, something that is on
  bool isDisabled = false;            // looks like it, and still tells of taps
  bool isLoading = false;             // tells of none
  bool withNewThemeProvider = false;  // in the design system's colours, not the app theme's
  Callback<void()> onActivated = {};
  Attributes attributes = {};  // it fills its parent unless they say otherwise
  bool operator==(const GenericIconButtonProps&) const = default;
};

// An icon in a round box.
class GenericIconButton : public vuxel::Component<GenericIconButtonProps> {
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

}  // namespace widgets
