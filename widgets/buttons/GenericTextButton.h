#pragma once

#include <string>

#include "common/style/AppTheme.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace widgets {

struct GenericTextButtonProps {
  AppTheme::Button themeSettings = {};  // `appTheme().SecondaryButton`, or one of those below
  std::string text = {};
  bool isDisabled = false;  // looks like it, and still tells of every tap
  bool isLoading = false;   // looks disabled, and a light runs over it
  Callback<void()> onActivated = {};
  Attributes textAttributes = {};  // its font and size, unless it is the design system's
  Attributes attributes = {};
  bool operator==(const GenericTextButtonProps&) const = default;
};

// A button with a line of text, which gets smaller where it would not fit.
class GenericTextButton : public vuxel::Component<GenericTextButtonProps> {
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

// The design system's looks, while rendering: of what leads on, and of what stands beside that.
AppTheme::Button SystemPrimaryButtonRetheme();
AppTheme::Button SecondaryButtonRetheme();

}  // namespace widgets
