#include "app/sign_in/DisclaimerLinks.h"

#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "packages/vuxel/Component.h"

namespace app {

using namespace vuxel;

namespace {

class Disclaimer : public Component<NoState> {
  Element link(const char* key, const char* path, const uikivo::TextLook& look) {
    const auto open = [this, path] {
      dispatch(thunks::NavigateDown, webPage(Url().BASE_URL + path, "", TransitionAnimation::SlideInFromRight));
    };
    const double size = font().BaseSize * font().Footer.RelativeSize;
    return TextButton({textLook(look, theme().TextEmphasis), TextSize = size, Text = text(key), FitContent = Axis::XY,
                       Activated = open});
  }
  Element render() override {
    const Element dash = TextLabel({textLook(font().Footer, theme().TextEmphasis), Text = "-", FitContent = Axis::XY});
    return Row({Gap = 3}, {{"Terms", link("CommonUI.Features.Label.Terms", "info/terms", font().Body)},
                           {"Dash", dash},
                           {"Privacy", link("CommonUI.Features.Label.Privacy", "info/privacy", font().Title)}});
  }
};

}  // namespace

Element DisclaimerLinks() { return make<Disclaimer>({}); }

}  // namespace app
