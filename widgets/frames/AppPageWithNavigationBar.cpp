#include "widgets/frames/AppPageWithNavigationBar.h"

#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/screen/slices.h"
#include "common/style/AppTheme.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"
#include "widgets/frames/NavigationBar.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace widgets {

using namespace vuxel;

namespace {

struct Sizes {
  double innerPadding, barHeight, titleSize, buttonLeftPadding, barPaddingTop, barPaddingBottom;
};
constexpr Sizes COMPACT{20, 44, 23, 10, 0, 0}, WIDE{40, 105, 42, 40, 40, 20};

std::string iconOf(const std::string& own) {
  if (!flags::UniAppHomeIconPolicy()) return NavigationBarProps().icon;
  return own.empty() ? policy().getHomeIcon() : own;
}

}  // namespace

void AppPageWithNavigationBar::mapState(const kelta::State& store, Props& props) {
  props.formFactor = store[slices::FormFactor];
}

Element AppPageWithNavigationBar::render() {
  constexpr double PADDING_TOP = 20;
  const Sizes& sizes = props.formFactor == FormFactor::COMPACT ? COMPACT : WIDE;
  const double padding = sizes.innerPadding, top = sizes.barHeight + props.topBuffer;
  const auto scrolling = [padding](const Props::Render& render) {
    return [=] {
      return make<ScrollingFrameWithExternalScrollBar>(
          {.attributes = {Padding = {padding, PADDING_TOP, padding, 0}, Elastic = Pull::WhenScrollable},
           .children = {{"Content", render(padding)}}});
    };
  };
  const Element bar = make<NavigationBar>(
      {.title = props.title,
       .icon = iconOf(props.icon),
       .buttonLeftPadding = sizes.buttonLeftPadding,
       .titleAttributes = {TextSize = sizes.titleSize},
       .attributes = {Size = {WHOLE, sizes.barHeight}, Padding = {0, sizes.barPaddingTop, 0, sizes.barPaddingBottom}}});
  const Element content =
      make<LoadingStateWrapper>({.dataStatus = props.dataStatus,
                                 .renderOnLoaded = scrolling(props.renderContentOnLoaded),
                                 .renderOnLoading = scrolling(props.renderContentOnLoading),
                                 .renderOnFailed = RenderOnFailedStyle::EmptyStatePage,
                                 .onRetry = props.onRetry,
                                 .debugName = "AppPageWithNavBar-" + (props.title.empty() ? "NoTitle" : props.title)});
  return make<FullscreenPageWithSafeArea>(
      {.background = appTheme().Background,
       .includeStatusBar = true,
       .children = {{"Bar", bar},
                    {"Area", Frame({Position = {0, top}, Size = {WHOLE, WHOLE - top}}, {{"Data", content}})}}});
}

}  // namespace widgets
