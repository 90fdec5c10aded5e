#include "widgets/grids/CarouselWidget.h"

#include <algorithm>

#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace widgets {

using namespace vuxel;

Element CarouselWidget::render() {
  constexpr double HEIGHT = 26, GAP = 8, ARROW = 16;
  const auto room = _width.map([beside = 2 * props.margin + GAP + ARROW](double width) {
    return Vector2{std::max(width - beside, 0.0), HEIGHT};
  });
  const auto look = textLook(font().Header1, theme().TextEmphasis);
  const double full = TextUtility::GetTextWidth(props.title, *look.get(Font), *look.get(TextSize)) + 1;
  const double least = font().BaseSize * font().Body.RelativeMinSize;
  const auto size = _width.map([=, size = *look.get(TextSize), beside = 2 * props.margin + GAP + ARROW](double width) {
    return std::clamp(size * (width - beside) / full, least, size);
  });
  const Element title =
      ImageButton({Size = {0, HEIGHT}, FitContent = Axis::X, Layout = Arrange::List, FillDirection = Axis::X, Gap = GAP,
                   VerticalAlignment = Align::Center, PressTint = false, Activated = [this] { props.onSeeAll(); }},
                  {{"Text", TextLabel({look, TextSize = size, Text = props.title, FitContent = Axis::XY, MaxSize = room,
                                       TextEllipsis = true})},
                   {"Arrow", ImageLabel({Size = ARROW, Image = "UniApp/icons/navigation/pushRight_small",
                                         ImageColor = theme().TextEmphasis})}});
  const auto measure = [this](Object& widget) { _width.set(widget.get(SizeOnScreen).x); };
  return Column({Gap = 12, changed(SizeOnScreen) = measure},
                {{"Title", Frame({Size = {WHOLE, HEIGHT}, Padding = {props.margin, 0}}, {{"SeeAll", title}})},
                 {"Row", props.row}});
}

}  // namespace widgets
