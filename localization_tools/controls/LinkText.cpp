/*
 * Makes a text button in the theme's link style that grows with its text on both axes, so the
 * underline inside it is as wide as the text.
 */
#include "localization_tools/controls/LinkText.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element LinkText(std::string text, Callback<void()> onActivated) {
  // The line fills the last pixel row inside the button: 19 to 20 in one that is 20 high.
  const Element underline = Frame({Size = {WHOLE, 1}, Position = {0, WHOLE - 1}, BackgroundColor = theme().LinkText});
  return TextButton({Text = std::move(text), Font = theme().LinkTextFont, TextSize = theme().LinkTextTextSize,
                     TextColor = theme().LinkText, FitContent = Axis::XY, Activated = [onActivated] { onActivated(); }},
                    {{"Underline", underline}});
}

}  // namespace localization_tools
