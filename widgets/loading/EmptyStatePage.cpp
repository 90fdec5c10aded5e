#include "widgets/loading/EmptyStatePage.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/RetryButton.h"

namespace widgets {

using namespace vuxel;

namespace {

struct NoConnectionProps {
  Callback<Promise<Done>()> onRetry = {};
  Attributes attributes = {};
  bool operator==(const NoConnectionProps&) const = default;
};
struct NoConnectionState {
  bool isLow = false;  // there is no room for the picture
  bool operator==(const NoConnectionState&) const = default;
};

class NoConnection : public Component<NoConnectionProps, NoConnectionState> {
  Element render() override {
    constexpr double LEAST = 300, WIDEST = 400;
    const double margin = state.isLow ? 16 : 40;  // on all sides of the message
    const auto measured = [this](const Object& page) {
      const double height = page.get(SizeOnScreen).y;
      if (height > 0) setState(&NoConnectionState::isLow, height < LEAST);
    };
    const Element picture = ImageLabel({Size = {128, 91}, ImageColor = theme().UIEmphasis,
                                        Image = "kvrasset://textures/ui/UniApp/graphic/noconnection.png"});
    return Column({Size = WHOLE, BackgroundColor = theme().BackgroundDefault, HorizontalAlignment = Align::Center,
                   VerticalAlignment = Align::Center, changed(SizeOnScreen) = measured, props.attributes},
                  {{"Picture", state.isLow ? nothing : picture},
                   {"Message", TextLabel({textLook(font().Body, theme().TextDefault), Size = {WHOLE, 0},
                                          FitContent = Axis::Y, Padding = margin, MaxSize = {WIDEST + 2 * margin, 1000},
                                          TextWrap = true, Text = text("Feature.EmptyStatePage.Message.NoInternet")})},
                   {"Retry", make<RetryButton>({.onRetry = props.onRetry})}});
  }
};

}  // namespace

Element EmptyStatePage(const Callback<Promise<Done>()>& onRetry, const Attributes& attributes) {
  return make<NoConnection>({.onRetry = onRetry, .attributes = attributes});
}

}  // namespace widgets
