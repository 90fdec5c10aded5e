#include "localization_tools/controls/Checkbox.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element Checkbox::render() {
  const Element box = vuxel::TextButton(
      {
          Size = pixels(12, 12),
          Position = Length2(0.5, 0, 0.5, 0),
          AnchorPoint = Vector2{0.5, 0.5},
          BackgroundColor = state.Hovered ? theme().Hover : theme().InputFieldBackground,
          BorderColor = theme().Border,
          BorderSizePixel = 1,
          followPointer(),
          Activated = [this] { props.OnClicked(); },
      },
      {{"Check", Label("✓", {Size = Length2(1, 0, 1, 0), Position = pixels(0, -1), TextXAlignment = Align::Center,
                             Visible = props.Checked})}});
  return vuxel::Frame({Size = Length2(0, 12, 1, 0), bare()}, {{"Box", box}});
}

Element LabeledCheckbox(Length2 size, std::string labelText, CheckboxProps checkbox) {
  return Row(5, {Size = size},
             {{"Label", Label(std::move(labelText), {Size = pixels(75, 30)})},
              {"Checkbox", vuxel::make<Checkbox>(std::move(checkbox))}});
}

}  // namespace localization_tools
