#include "chat/conversation/BuyToPlay.h"

#include "common/account/Tokka.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/texts/IconText.h"

namespace chat {

using namespace vuxel;

Element BuyToPlay(double price, const std::string& text) {
  constexpr double ICON = 16;
  const Element amount = widgets::FitImageTextFrame(
      4, {Size = ICON, Image = std::string(Constants::SmallTokkaIcon()), ImageColor = theme().ContextualPrimaryDefault},
      {textLook(font().CaptionBody, theme().TextEmphasis), TextSize = ICON,
       Text = NumberLocalization::localize(price, localization().GetLocale())});
  const Element button = make<widgets::GenericTextButton>(
      {.themeSettings = appTheme().ContextPrimaryButton, .text = text, .attributes = {Size = {WHOLE, 32}}});
  return Column({Gap = 6}, {{"Price", amount}, {"Button", button}});
}

}  // namespace chat
