/*
 * Puts the caller's attributes after the defaults, so that a TextSize or alignment given there
 * replaces the one set here.
 */
#include "localization_tools/controls/Label.h"

#include "localization_tools/theming/Theme.h"

namespace localization_tools {

vuxel::Element Label(std::string text, const Attributes& attributes) {
  return vuxel::TextLabel({Text = std::move(text), TextSize = 12, TextColor = theme().BrightText,
                           TextXAlignment = Align::Start, attributes});
}

}  // namespace localization_tools
