#include "chat/elements/NoResults.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;

Element NoResults() {
  return TextLabel({textLook(font().Body, theme().TextMuted), Size = {WHOLE, 72}, TextWrap = true,
                    Text = text("Feature.GameLeaderboard.Label.NoResults")});
}

}  // namespace chat
