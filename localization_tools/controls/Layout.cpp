/*
 * Builds labels, pictures, rows and columns from default attributes followed by the caller's. The
 * order in each list matters because later attributes win: bare() comes first so that the defaults
 * can override it, and the caller's come last.
 */
#include "localization_tools/controls/Layout.h"

#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element Label(std::string text, const Attributes& attributes) {
  constexpr double TEXT_SIZE = 12;
  return vuxel::TextLabel({bare(), Text = std::move(text), TextSize = TEXT_SIZE, TextColor = theme().BrightText,
                           TextXAlignment = Align::Start, attributes});
}

Element Picture(std::string image, Vector2 size, Length2 middle, const Attributes& attributes) {
  // The anchor makes the position the picture's centre: 20 by 10 with its middle at 50, 50 covers
  // 40 to 60 across and 45 to 55 down.
  return vuxel::ImageLabel({bare(), Image = std::move(image), Size = pixels(size.x, size.y), Position = middle,
                            AnchorPoint = Vector2{0.5, 0.5}, attributes});
}

Element Row(double gap, const Attributes& attributes, Children children) {
  return vuxel::Frame({bare(), Layout = Arrange::List, FillDirection = Axis::X, Gap = pixels(gap), attributes},
                      std::move(children));
}

Element Column(double gap, const Attributes& attributes, Children children) {
  return vuxel::Frame({bare(), Layout = Arrange::List, Gap = pixels(gap), attributes}, std::move(children));
}

Element FitToContent(double gap, const Attributes& attributes, Children children) {
  // A Size among the attributes would come after the one set below and undo the fit to the
  // parent's width.
  if (attributes.get(Size)) throw Error("Size must not be specified!");
  return Column(gap, {Size = Length2(1, 0, 0, 0), FitContent = Axis::Y, attributes}, std::move(children));
}

}  // namespace localization_tools
