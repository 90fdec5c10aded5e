#include "widgets/buttons/GenericIconButton.h"

#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/buttons/RoundButton.h"

namespace widgets {

using namespace vuxel;

Element GenericIconButton::render() {
  using States = AppTheme::States;
  const bool isLoading = props.isLoading && !props.isDisabled;
  const bool isPressed = _pointer.isPressed() && !props.isLoading && !props.isDisabled;
  const bool isOn = isPressed || (props.isChecked && !props.isDisabled);
  const Color States::*const look = props.isDisabled  ? &States::Disabled
                                    : isPressed       ? &States::OnPress
                                    : isLoading       ? &States::Loading
                                    : props.isChecked ? &States::On
                                                      : &States::Off;
  const auto& looks = appTheme().IconButton;
  Color fill = looks.Fill.*look, border = looks.Border.*look, icon = looks.Icon.*look;
  if (props.withNewThemeProvider) {
    fill.transparency = 1;
    border = {theme().SecondaryDefault, border.transparency};
    icon = {isOn ? theme().ContextualPrimaryDefault : theme().SecondaryDefault, icon.transparency};
  }
  const auto press = [this] {
    if (!props.isLoading) props.onActivated();
  };
  return RoundButton({.fill = fill,
                      .border = border,
                      .isLoading = isLoading,
                      .attributes = {Size = WHOLE, _pointer.follow(), Activated = press, props.attributes},
                      .children = {{"Icon", ImageLabel({Size = props.iconSize, At = HALF, Image = props.iconImage,
                                                        ImageColor = icon})}}});
}

}  // namespace widgets
