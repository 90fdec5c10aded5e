#include "localization_tools/controls/Button.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element Button::render() {
  const bool isLit = state.Hovered && !props.Disabled;
  return vuxel::TextButton({
      Text = props.Text,
      TextSize = 12,
      TextColor = props.Disabled ? theme().DimmedText : theme().BrightText,
      Size = props.Size,
      BackgroundColor = isLit ? theme().Hover : theme().MainBackground,
      BorderColor = theme().Border,
      BorderSizePixel = 1,
      followPointer(),
      Activated = [this] { props.OnClick(); },
  });
}

Element LabeledButton(const LabeledButtonProps& props) {
  return Row(props.Padding, {Size = pixels(props.LabelWidth + props.ButtonWidth + props.Padding, props.Height)},
             {{"Label", Label(props.LabelText, {Size = pixels(props.LabelWidth, props.Height), TextWrap = true,
                                                TextColor = props.Disabled ? theme().DimmedText : theme().BrightText})},
              {"Button", vuxel::make<Button>({.Text = props.ButtonText,
                                              .Size = pixels(props.ButtonWidth, props.Height),
                                              .Disabled = props.Disabled,
                                              .OnClick = props.Disabled ? Callback<void()>() : props.OnClick})}});
}

}  // namespace localization_tools
