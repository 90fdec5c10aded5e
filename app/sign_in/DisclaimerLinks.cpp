#include "app/sign_in/DisclaimerLinks.h"

#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "packages/vuxel/Component.h"

namespace app {

using namespace vuxel;

namespace {

struct DisclaimerProps {
  Align alignment = Align::Center;
  bool isNarrow = false;
  double screenWidth = 0;  // from the store
  bool operator==(const DisclaimerProps&) const = default;
};

struct DisclaimerState {
  double terms = 0, privacy = 0;  // how wide the links are
  bool operator==(const DisclaimerState&) const = default;
};

// Side by side where there is room for both.
class Disclaimer : public Component<DisclaimerProps, DisclaimerState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.screenWidth = store[slices::ScreenSize].x; }

 private:
  Element link(const char* key, const char* path, const uikivo::TextLook& look, double DisclaimerState::*width) {
    const auto measure = [this, width](Object& link) { setState(width, link.get(SizeOnScreen).x); };
    const auto open = [this, path] {
      dispatch(thunks::NavigateDown, webPage(Url().BASE_URL + path, "", TransitionAnimation::SlideInFromRight));
    };
    const double size = font().BaseSize * font().Footer.RelativeSize;
    return TextButton({textLook(look, theme().TextEmphasis), TextSize = size, Text = text(key), FitContent = Axis::XY,
                       changed(SizeOnScreen) = measure, Activated = open});
  }
  Element render() override {
    constexpr double BESIDE = 60;  // margins, and what stands between them
    const bool isNarrow = props.isNarrow || state.terms + state.privacy + BESIDE > props.screenWidth;
    const Element dash = TextLabel({textLook(font().Footer, theme().TextEmphasis), Text = "-", FitContent = Axis::XY});
    Children links = {
        {"Terms", link("CommonUI.Features.Label.Terms", "info/terms", font().Body, &DisclaimerState::terms)},
        {"Dash", isNarrow ? nothing : dash},
        {"Privacy", link("CommonUI.Features.Label.Privacy", "info/privacy", font().Title, &DisclaimerState::privacy)}};
    return isNarrow ? Column({Size = 0, FitContent = Axis::XY, Gap = 6, HorizontalAlignment = props.alignment},
                             std::move(links))
                    : Row({Gap = 3}, std::move(links));
  }
};

}  // namespace

Element DisclaimerLinks(Align alignment, bool isNarrow) {
  return make<Disclaimer>({.alignment = alignment, .isNarrow = isNarrow});
}

}  // namespace app
