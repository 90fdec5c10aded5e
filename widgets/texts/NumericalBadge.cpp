#include "widgets/texts/NumericalBadge.h"

#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double HEIGHT = 24;
constexpr double RING = 2;  // in the colour behind the badge: it parts the two
constexpr double MARGIN = 3;

Attributes pill(double height, const Color& color) {
  return {Image = "UniApp/9-slice/notification_badge",
          SliceCenter = {12, 12, 13, 13},
          ImageColor = color,
          Layout = Arrange::List,
          HorizontalAlignment = Align::Center,
          Size = {0, height},
          FitContent = Axis::X,
          MinSize = {height, height}};
}

}  // namespace

Element NumericalBadge(int badgeCount, const Attributes& attributes) {
  if (badgeCount <= 0) return nothing;
  const std::string shown = badgeCount > 99 ? "99+" : std::to_string(badgeCount);
  const double inner = HEIGHT - 2 * RING;
  const Element label = TextLabel(
      {textLook(font().CaptionHeader, theme().BadgeContent), Text = shown, Size = {0, inner}, FitContent = Axis::X});
  return ImageLabel({pill(HEIGHT, theme().BackgroundDefault), Padding = RING, Position = {WHOLE, 0},
                     AnchorPoint = {0.5, 0.5}, attributes},
                    {{"Pill", ImageLabel({pill(inner, theme().Badge), Padding = {MARGIN, 0}}, {{"Count", label}})}});
}

}  // namespace widgets
