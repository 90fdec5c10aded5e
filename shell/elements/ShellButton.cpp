#include "shell/elements/ShellButton.h"

namespace shell {

using namespace vuxel;

Element ShellButton::render() {
  constexpr double BESIDE = 13;
  const bool isSelected = state.isSelected;
  const Color rest = props.isPlay ? colors::PLAY : colors::BUTTON;
  const Color lit = props.isPlay ? colors::PLAY_SELECTED : colors::SELECTED;
  return ImageButton(
      {Size = {props.size.x, props.size.y}, MinSize = props.size, FitContent = Axis::X, Padding = {BESIDE, 0},
       Image = "kvrasset://textures/ui/Shell/Buttons/Button_1080.png", SliceCenter = Rect(8, 8, 9, 9),
       ImageColor = isSelected ? lit : rest, selectable(), Activated = props.onPress,
       GainedSelection = [this] { setState(&ShellButtonState::isSelected, true); },
       LostSelection = [this] { setState(&ShellButtonState::isSelected, false); }, props.attributes},
      {{"Text", TextLabel({look(type::BUTTON, isSelected && !props.isPlay ? colors::SELECTED_TEXT : colors::TEXT),
                           Text = props.text, Size = {0, WHOLE}, FitContent = Axis::X, At = HALF})}});
}

}  // namespace shell
