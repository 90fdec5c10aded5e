#include "widgets/buttons/GenericTextButton.h"

#include "common/style/AppStyleProvider.h"
#include "widgets/buttons/RoundButton.h"

namespace widgets {

using namespace vuxel;

namespace {

AppTheme::Button retheme(const Color& fill, const Color& content, const Color& border) {
  const Color faded(fill, 0.5);
  return {.Color = fill, .OnPress = faded, .Disabled = faded, .Text = content, .Border = border};
}

}  // namespace

AppTheme::Button SystemPrimaryButtonRetheme() {
  return retheme(theme().SystemPrimaryDefault, theme().SystemPrimaryContent, Color(Color(), 1));
}

AppTheme::Button SecondaryButtonRetheme() {
  return retheme(Color(Color(), 1), theme().SecondaryContent, theme().SecondaryDefault);
}

Element GenericTextButton::render() {
  const AppTheme::Button& look = props.themeSettings;
  const bool isOff = props.isDisabled || props.isLoading;
  const bool isNormal = !isOff && !_pointer.isPressed();
  const Color& fill = isNormal ? look.Color : isOff ? look.Disabled : look.OnPress;
  const double transparency = isNormal ? 0 : fill.transparency;

  Attributes label = {textLook(font().Header2, look.Text), props.textAttributes};
  const int textSize = static_cast<int>(*label.get(TextSize));
  return RoundButton(
      {.fill = {fill, look.Color.transparency},
       .border = look.Border,
       .transparency = transparency,
       .isLoading = props.isLoading,
       .attributes = {_pointer.follow(), Activated = [this] { props.onActivated(); }, props.attributes},
       .children = {{"Text", TextLabel({Size = WHOLE, Padding = {8, 0}, Text = props.text, FitText = true,
                                        MaxTextSize = textSize, TextTransparency = transparency, label})}}});
}

}  // namespace widgets
