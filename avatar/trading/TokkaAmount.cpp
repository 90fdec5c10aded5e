#include "avatar/trading/TokkaAmount.h"

#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/texts/IconText.h"

namespace avatar {

using namespace vuxel;

Element TokkaAmount(double tokka, const uikivo::TextLook& look, const Color& color, const TokkaSign& sign) {
  const double size = sign.size > 0 ? sign.size : font().BaseSize * look.RelativeSize;
  return widgets::FitImageTextFrame(
      sign.gap, {Size = size, Image = sign.image, ImageColor = color},
      {textLook(look, color), Text = NumberLocalization::localize(tokka, localization().GetLocale())});
}

}  // namespace avatar
