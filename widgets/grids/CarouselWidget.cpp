#include "widgets/grids/CarouselWidget.h"

#include <algorithm>

#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

void CarouselWidget::mapState(const kelta::State& store, Props& props) {
  props.screenWidth = store[slices::ScreenSize].x;
}

Element CarouselWidget::render() {
  constexpr double HEIGHT = 26, GAP = 8, ARROW = 16;
  const double room = std::max(props.screenWidth - 2 * props.margin - GAP - ARROW, 0.0);
  const Element title =
      ImageButton({Size = {0, HEIGHT}, FitContent = Axis::X, Layout = Arrange::List, FillDirection = Axis::X, Gap = GAP,
                   VerticalAlignment = Align::Center, PressTint = false, Activated = [this] { props.onSeeAll(); }},
                  {{"Text", TextLabel({textLook(font().Header1, theme().TextEmphasis), Text = props.title,
                                       FitContent = Axis::XY, MaxSize = {room, HEIGHT}, TextEllipsis = true})},
                   {"Arrow", ImageLabel({Size = ARROW, Image = "UniApp/icons/navigation/pushRight_small",
                                         ImageColor = theme().TextEmphasis})}});
  return Column({Gap = 12},
                {{"Title", Frame({Size = {WHOLE, HEIGHT}, Padding = {props.margin, 0}}, {{"SeeAll", title}})},
                 {"Row", props.row}});
}

}  // namespace widgets
