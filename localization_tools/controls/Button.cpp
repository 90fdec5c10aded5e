#include "localization_tools/controls/Button.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element Button::render() {
  const bool isLit = _pointer.isOver() && !props.Disabled;
  return TextButton({
      Text = props.Text,
      TextSize = 12,
      TextColor = props.Disabled ? theme().DimmedText : theme().BrightText,
      Size = props.Size,
      BackgroundColor = isLit ? theme().Hover : theme().MainBackground,
      BorderColor = theme().Border,
      _pointer.follow(),
      Activated = [this] { props.OnClick(); },
  });
}

Element LabeledButton(const LabeledButtonProps& props) {
  return Row({Gap = props.Padding, Size = {props.LabelWidth + props.ButtonWidth + props.Padding, props.Height}},
             {{"Label", Label(props.LabelText, {Size = {props.LabelWidth, props.Height}, TextWrap = true,
                                                TextColor = props.Disabled ? theme().DimmedText : theme().BrightText})},
              {"Button", make<Button>({.Text = props.ButtonText,
                                       .Size = {props.ButtonWidth, props.Height},
                                       .Disabled = props.Disabled,
                                       .OnClick = props.Disabled ? Callback<void()>() : props.OnClick})}});
}

}  // namespace localization_tools
