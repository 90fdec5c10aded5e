#include "widgets/frames/Widget.h"

#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

Element IconTextBar(const IconTextBarProps& props) {
  constexpr double TEXT_SIZE = 28;
  const double beside = props.icon.empty() ? 0 : props.iconSize + props.gutterSize;
  const Attributes look = {textLook(font().Header1, theme().TextEmphasis), TextSize = TEXT_SIZE, props.textAttributes};
  const Element icon = ImageLabel({Size = props.iconSize, Image = props.icon, ImageColor = *look.get(TextColor)});
  const Element text = TextLabel({Text = props.text, Size = {WHOLE - beside, *look.get(TextSize)},
                                  TextXAlignment = Align::Start, TextEllipsis = true, look});
  return Column({FillDirection = Axis::X, Gap = props.gutterSize, VerticalAlignment = Align::Center, props.attributes},
                {{"Icon", props.icon.empty() ? nothing : icon}, {"Text", props.text.empty() ? nothing : text}});
}

Element Widget(const WidgetProps& props) {
  const Element content = Column(props.contentAttributes, {{"Content", props.content}});
  return ImageLabel(
      {Layout = Arrange::List, Size = {WHOLE, 0}, FitContent = Axis::Y, ClipsDescendants = true, props.attributes},
      {{"Title", IconTextBar(props.title)}, {"Content", props.content ? content : nothing}});
}

}  // namespace widgets
