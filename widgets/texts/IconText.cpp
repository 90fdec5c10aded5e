#include "widgets/texts/IconText.h"

#include <algorithm>

namespace widgets {

using namespace vuxel;

Element FitImageTextFrame(double padding, const Attributes& icon, const Attributes& text,
                          const Attributes& attributes) {
  return Row({Gap = padding, VerticalAlignment = Align::Center, attributes},
             {{"Icon", ImageLabel(icon)}, {"Text", TextLabel({FitContent = Axis::XY, text})}});
}

Element FitImageTextButton(const FitImageTextButtonProps& props) {
  const bool hasIcon = !props.leftIcon.empty();
  const double widest = std::max(props.minWidth, props.maxWidth);
  const double room = widest - 2 * props.horizontalPadding - (hasIcon ? props.iconSize + props.iconRightPadding : 0);
  const Element icon = ImageLabel({Size = props.iconSize, Image = props.leftIcon, ScaleType = PictureFit::Fit});
  return ImageButton(
      {Layout = Arrange::List, FillDirection = Axis::X, HorizontalAlignment = Align::Center,
       VerticalAlignment = Align::Center, Gap = props.iconRightPadding, Padding = {props.horizontalPadding, 0},
       Size = {0, 32}, FitContent = Axis::X, MinSize = {props.minWidth, 0}, MaxSize = {widest, 1000}, PressTint = false,
       props.attributes},
      {{"Icon", hasIcon ? icon : nothing},
       {"Text", TextLabel({Text = props.text, TextSize = 20, TextColor = Color(1, 1, 1), FitContent = Axis::XY,
                           MaxSize = {std::max(room, 0.0), 1000}, TextEllipsis = true, props.textAttributes})}});
}

}  // namespace widgets
