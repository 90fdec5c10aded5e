#include "shell/elements/ButtonHint.h"

#include "packages/gamepad/ButtonListener.h"
#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

Element ButtonHint::render() {
  const bool isX = props.key == KeyCode::ButtonX;
  const std::string picture =
      std::string("kvrasset://textures/ui/Shell/ButtonIcons/") + (isX ? "XButton.png" : "YButton.png");
  return Row(
      {Gap = 8, FitContent = Axis::X, Size = {0, 83}, VerticalAlignment = Align::Center, props.attributes},
      {{"Button", ImageLabel({Image = picture, Size = 83})},
       {"Text", TextLabel({look(type::TEXT, colors::TEXT), Text = props.text, Size = {0, 83}, FitContent = Axis::X})},
       {"Listener",
        props.onPress ? make<gamepad::ButtonListener>({.key = props.key, .onPress = props.onPress}) : nothing}});
}

}  // namespace shell
