#include "localization_tools/controls/Dropdown.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/controls/Modalifier.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element Dropdown::render() {
  const Element arrow = Picture("kvrasset://textures/menuDownArrow.png", {5, 3}, Length2(1, -15, 0.5, 0));
  const auto hover = [this](bool isOver) {
    if (!state.Open) setState([&](DropdownState& next) { next.Hovered = isOver; });
  };
  const Element button = vuxel::TextButton(
      {
          Size = Length2(1, 0, 1, 0),
          BackgroundColor = state.Open      ? theme().Pressed
                            : state.Hovered ? theme().Hover
                                            : theme().MainBackground,
          BorderColor = theme().Border,
          BorderSizePixel = 1,
          PressTint = false,
          PointerEntered = [hover] { hover(true); },
          PointerLeft = [hover] { hover(false); },
          Activated = [this] { setState([](DropdownState& next) { next = {.Open = !next.Open}; }); },
      },
      {{"Text", Label(props.CurrentText, {Size = Length2(1, -24, 1, 0), Position = pixels(4, 0), TextEllipsis = true})},
       {"Arrow", arrow}});
  const Element list = vuxel::make<Modalifier>({.Window = props.Window,
                                                .Render = [this](Vector2 position) { return renderList(position); },
                                                .OnClosed = [this] { close(); }});
  return vuxel::Fragment({{"Button", button}, {"List", state.Open ? list : vuxel::nothing}});
}

// In the window, under the button that stands at `position` there.
Element Dropdown::renderList(Vector2 position) {
  constexpr double WIDTH = 170;
  constexpr double HEIGHT = 200;
  const double top = position.y + props.ListItemHeight;
  const double room = props.Window->get(SizeOnScreen).y - top;
  Children rows;
  for (const DropdownItem& item : props.ListItems) {
    const auto choose = [this, item] {
      item.OnActivated();
      close();
    };
    rows.push_back(
        {std::to_string(rows.size()),
         vuxel::TextButton({Size = Length2(1, 0, 0, props.ListItemHeight), BackgroundColor = theme().MainBackground,
                            BorderSizePixel = 0, PaddingBottom = pixels(4), Activated = choose},
                           {{"Text", Label(item.Text, {Size = Length2(1, -4, 1, 0), Position = pixels(4, 0)})}})});
  }
  return vuxel::ScrollingFrame(
      {Position = pixels(position.x, top), Size = pixels(WIDTH, std::min(HEIGHT, room)),
       BackgroundColor = theme().MainBackground, BorderColor = theme().Border, BorderSizePixel = 1,
       ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar, ScrollAxis = Axis::Y,
       CanvasSize = pixels(0, props.ListItemHeight * static_cast<double>(rows.size())), Layout = Arrange::List},
      std::move(rows));
}

void Dropdown::close() {
  setState([](DropdownState& next) { next.Open = false; });
}

}  // namespace localization_tools
