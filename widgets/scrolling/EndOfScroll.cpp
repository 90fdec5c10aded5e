#include "widgets/scrolling/EndOfScroll.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

Element EndOfScroll(Callback<void()> backToTopCallback) {
  const Element message = TextLabel({textLook(font().Body, theme().TextDefault), Size = {WHOLE, 20},
                                     Text = text("Feature.GamePage.Message.EndOfList")});
  const Element button = TextButton({textLook(font().Body, theme().TextEmphasis), Size = {HALF, 30},
                                     Position = {0.25 * WHOLE, 20}, Text = text("Feature.GamePage.Action.BackToTop"),
                                     Activated = [back = std::move(backToTopCallback)] { back(); }});
  return Frame({Size = {WHOLE, 90}, Padding = {0, 20}}, {{"Message", message}, {"BackToTop", button}});
}

}  // namespace widgets
