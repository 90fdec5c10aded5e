#include "shell/elements/ScrollingText.h"

#include "engine/Object.h"

namespace shell {

using namespace vuxel;

void ScrollingText::measure() {
  if (!_window) return;
  setState([&](ScrollingTextState& next) {
    next.hidden = std::max(0.0, _window->get(CanvasExtent).y - _window->get(WindowSize).y);
    next.position = _window->get(CanvasPosition).y;
  });
}

Element ScrollingText::render() {
  constexpr double AT_END = 2;
  const bool isLong = state.hidden > 0;
  const auto icon = [](const char* name, Vector2 size, Vector2 corner, bool isLit) {  // below the lower right corner
    return ImageLabel({Image = std::string("kvrasset://textures/ui/Shell/Icons/") + name, Size = {size.x, size.y},
                       Position = {WHOLE - corner.x, WHOLE + corner.y},
                       ImageColor = isLit ? colors::TEXT : colors::OFF_TEXT});
  };
  const auto measured = [this] { measure(); };
  const Element words =
      TextLabel({look(props.type, colors::TEXT), Text = props.text, TextXAlignment = Align::Start,
                 TextYAlignment = Align::Start, TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y});
  return Frame(
      {props.attributes},
      {{"Window",
        ScrollingFrame({Ref = _window, Size = WHOLE, ScrollAxis = Axis::Y, FitCanvas = Axis::Y, ScrollBarThickness = 0,
                        selectable(), Selectable = isLong, SelectUp = props.above, changed(CanvasExtent) = measured,
                        changed(WindowSize) = measured, changed(CanvasPosition) = measured, _selected.follow()},
                       {{"Text", words}})},
       {"Up", isLong ? icon("UpIndicatorIcon@1080.png", {20, 18}, {20, 21}, state.position > AT_END) : nothing},
       {"Down", isLong ? icon("DownIndicatorIcon@1080.png", {20, 18}, {20, 43}, state.position < state.hidden - AT_END)
                       : nothing},
       {"Stick", isLong && _selected ? icon("RightStickHint@1080.png", {32, 32}, {64, 25}, true) : nothing}});
}

}  // namespace shell
