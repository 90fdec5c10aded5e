#include "widgets/texts/NoResults.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

Element NoResults() {
  return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.GameLeaderboard.Label.NoResults"),
                    TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {20, 40}});
}

}  // namespace widgets
