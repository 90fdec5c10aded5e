#include "localization_tools/controls/Button.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element Button::render() {
  const bool isLit = _pointer.isOver() && !props.disabled;
  return TextButton({
      Text = props.text,
      TextSize = 12,
      TextColor = props.disabled ? theme().DimmedText : theme().BrightText,
      Size = props.size,
      BackgroundColor = isLit ? theme().Hover : theme().MainBackground,
      BorderColor = theme().Border,
      _pointer.follow(),
      Activated = [this] { props.onClick(); },
  });
}

Element LabeledButton(const LabeledButtonProps& props) {
  return Row({Gap = props.padding, Size = {props.labelWidth + props.buttonWidth + props.padding, props.height}},
             {{"Label", Label(props.labelText, {Size = {props.labelWidth, props.height}, TextWrap = true,
                                                TextColor = props.disabled ? theme().DimmedText : theme().BrightText})},
              {"Button", make<Button>({.text = props.buttonText,
                                       .size = {props.buttonWidth, props.height},
                                       .disabled = props.disabled,
                                       .onClick = props.disabled ? Callback<void()>() : props.onClick})}});
}

}  // namespace localization_tools
