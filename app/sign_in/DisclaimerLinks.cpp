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

struct DisclaimerProps {
  bool isNarrow = false;
  bool operator==(const DisclaimerProps&) const = default;
};

class Disclaimer : public Component<DisclaimerProps> {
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
    Children links = {{"Terms", link("CommonUI.Features.Label.Terms", "info/terms", font().Body)},
                      {"Dash", props.isNarrow ? nothing : dash},
                      {"Privacy", link("CommonUI.Features.Label.Privacy", "info/privacy", font().Title)}};
    return props.isNarrow ? Column({Gap = 6}, std::move(links)) : Row({Gap = 3}, std::move(links));
  }
};

}  // namespace

Element DisclaimerLinks(bool isNarrow) { return make<Disclaimer>({.isNarrow = isNarrow}); }

}  // namespace app
