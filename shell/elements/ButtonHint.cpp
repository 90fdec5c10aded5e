#include "shell/elements/ButtonHint.h"

#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

Element ButtonHint::render() {
  const bool isX = props.key == KeyCode::ButtonX;
  return Row(
      {Gap = 9, FitContent = Axis::X, Size = {0, 83}, VerticalAlignment = Align::Center},
      {{"Text", TextLabel({look(type::TEXT, colors::TEXT), Text = props.text, Size = {0, 83}, FitContent = Axis::X})},
       {"Button", ImageLabel({Image = std::string("kvrasset://textures/ui/Shell/ButtonIcons/") +
                                      (isX ? "XButton.png" : "YButton.png"),
                              Size = 83})}});
}

}  // namespace shell
