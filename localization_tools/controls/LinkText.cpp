#include "localization_tools/controls/LinkText.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

vuxel::Element LinkText(std::string text, Callback<void()> onActivated) {
  const vuxel::Element underline = vuxel::Frame({Size = Length2(1, 0, 0, 1), Position = Length2(0, 0, 1, -1),
                                                 BackgroundColor = theme().LinkText, BorderSizePixel = 0});
  return vuxel::TextButton(
      {Text = std::move(text), Font = theme().LinkTextFont, TextSize = theme().LinkTextTextSize,
       TextColor = theme().LinkText, FitContent = Axis::XY, bare(), Activated = [onActivated] { onActivated(); }},
      {{"Underline", underline}});
}

}  // namespace localization_tools
