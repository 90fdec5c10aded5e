#include "localization_tools/controls/Dropdown.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/controls/Modalifier.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element Dropdown::render() {
  const Element arrow =
      ImageLabel({Image = "kvrasset://textures/menuDownArrow.png", Size = {5, 3}, At = {WHOLE - 12, HALF}});
  const Element button = TextButton(
      {
          Size = WHOLE,
          BackgroundColor = state.open          ? theme().Pressed
                            : _pointer.isOver() ? theme().Hover
                                                : theme().MainBackground,
          BorderColor = theme().Border,
          _pointer.follow(),
          Activated = [this] { setState(&DropdownState::open, !state.open); },
      },
      {{"Text", Label(props.currentText, {Size = {WHOLE - 24, WHOLE}, Position = {4, 0}, TextEllipsis = true})},
       {"Arrow", arrow}});
  const Element list = make<Modalifier>({.window = props.window,
                                         .render = [this](Vector2 position) { return renderList(position); },
                                         .onClosed = [this] { close(); }});
  return Fragment({{"Button", button}, {"List", state.open ? list : nothing}});
}

// In the window, under the button that stands at `position` there.
Element Dropdown::renderList(Vector2 position) {
  constexpr double WIDTH = 170;
  constexpr double HEIGHT = 200;
  const double top = position.y + props.listItemHeight;
  const double room = props.window->get(SizeOnScreen).y - top;
  Children rows;
  for (const DropdownItem& item : props.listItems) {
    const auto choose = [this, item] {
      item.onActivated();
      close();
    };
    rows.push_back({std::to_string(rows.size()),
                    TextButton({Size = {WHOLE, props.listItemHeight}, BackgroundColor = theme().MainBackground,
                                PaddingBottom = 4, Activated = choose},
                               {{"Text", Label(item.text, {Size = {WHOLE - 4, WHOLE}, Position = {4, 0}})}})});
  }
  return ScrollingFrame(
      {Position = {position.x, top}, Size = {WIDTH, std::min(HEIGHT, room)}, BackgroundColor = theme().MainBackground,
       BorderColor = theme().Border, ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar, ScrollAxis = Axis::Y,
       CanvasSize = {0, props.listItemHeight * static_cast<double>(rows.size())}, Layout = Arrange::List},
      std::move(rows));
}

void Dropdown::close() { setState(&DropdownState::open, false); }

}  // namespace localization_tools
