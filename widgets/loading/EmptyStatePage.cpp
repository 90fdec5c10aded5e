#include "widgets/loading/EmptyStatePage.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/RetryButton.h"

namespace widgets {

using namespace vuxel;

Element EmptyStatePage(const Callback<Promise<Done>()>& onRetry, const Attributes& attributes) {
  constexpr double MARGIN = 40;  // on all sides of the message
  constexpr double WIDEST = 400;
  return Column(
      {Size = WHOLE, BackgroundColor = theme().BackgroundDefault, HorizontalAlignment = Align::Center,
       VerticalAlignment = Align::Center, attributes},
      {{"Picture", ImageLabel({Size = {128, 91}, Image = "kvrasset://textures/ui/UniApp/graphic/noconnection.png",
                               ImageColor = theme().UIEmphasis})},
       {"Message", TextLabel({textLook(font().Body, theme().TextDefault), Size = {WHOLE, 0}, FitContent = Axis::Y,
                              Padding = MARGIN, MaxSize = {WIDEST + 2 * MARGIN, 1000}, TextWrap = true,
                              Text = text("Feature.EmptyStatePage.Message.NoInternet")})},
       {"Retry", make<RetryButton>({.onRetry = onRetry})}});
}

}  // namespace widgets
