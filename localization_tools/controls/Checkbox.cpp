#include "localization_tools/controls/Checkbox.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element Checkbox::render() {
  const Element box = TextButton(
      {
          Size = 12,
          At = HALF,
          BackgroundColor = _pointer.isOver() ? theme().Hover : theme().InputFieldBackground,
          BorderColor = theme().Border,
          _pointer.follow(),
          Activated = [this] { props.onClicked(); },
      },
      {{"Check",
        Label("✓", {Size = WHOLE, Position = {0, -1}, TextXAlignment = Align::Center, Visible = props.checked})}});
  return Frame({Size = {12, WHOLE}}, {{"Box", box}});
}

Element LabeledCheckbox(Length2 size, std::string labelText, CheckboxProps checkbox) {
  return Row({Gap = 5, Size = size}, {{"Label", Label(std::move(labelText), {Size = {75, 30}})},
                                      {"Checkbox", make<Checkbox>(std::move(checkbox))}});
}

}  // namespace localization_tools
