#include "shell/elements/ShellButton.h"

#include "shell/elements/plate.h"

namespace shell {

using namespace vuxel;

Element ShellButton::render() {
  constexpr double BESIDE = 13, ICON = 16, LINE_BEFORE = 65, LINE_BEHIND = 20;
  const auto [text, size, isPlay, isLine] = std::tuple(props.text, props.size, props.isPlay, props.isLine);
  const bool isSelected = _selected;
  const Color rest = isPlay ? colors::PLAY : colors::BUTTON;
  const Color lit = isPlay ? colors::PLAY_SELECTED : colors::SELECTED;
  const Color ink = isSelected ? colors::SELECTED_TEXT : colors::TEXT;
  const Element label =
      isLine ? TextLabel({fittingLook(type::SIDE_BAR, ink), Text = text, TextXAlignment = Align::Start,
                          TextEllipsis = true, Position = {LINE_BEFORE, 0},
                          Size = {WHOLE - LINE_BEFORE - LINE_BEHIND, WHOLE}})
             : Frame({Size = {0, WHOLE}, FitContent = Axis::X,
                      At = {props.icon.empty() ? HALF : Length(ICON - BESIDE), HALF}, Layout = Arrange::List,
                      FillDirection = Axis::X, VerticalAlignment = Align::Center, Gap = 12},
                     {{"Icon", props.icon.empty() ? nothing : ImageLabel({Image = props.icon, Size = 32})},
                      {"Words",
                       TextLabel({look(type::BUTTON, ink), Text = text, Size = {0, WHOLE}, FitContent = Axis::X})}});
  return ImageButton({Size = {size.x, size.y}, isLine ? Attributes() : Attributes{MinSize = size, FitContent = Axis::X},
                      Padding = {isLine ? 0 : BESIDE, 0}, plate(isSelected ? lit : rest),
                      ImageTransparency = isLine && !isSelected ? 1.0 : 0.0, isLine ? selectableByLook() : selectable(),
                      Activated = props.onPress, _selected.follow(), props.attributes},
                     {{"Text", label}});
}

}  // namespace shell
