#include "widgets/frames/AppPageWithSmallGrid.h"

#include "common/screen/slices.h"
#include "common/style/AppTheme.h"
#include "widgets/frames/AppPageWithNavigationBar.h"
#include "widgets/grids/GetGridLayoutSettings.h"
#include "widgets/grids/GridView.h"

namespace widgets {

using namespace vuxel;

void AppPageWithSmallGrid::mapState(const kelta::State& store, Props& props) {
  props.screenWidth = store[slices::ScreenSize].x;
}

Element AppPageWithSmallGrid::render() {
  constexpr double GAP = 10, TEXT_SIZE = 16;
  const auto grid = [props = props](double innerPadding) {
    const double width = GetGridLayoutSettings::Small(props.screenWidth - 2 * innerPadding, GAP).itemWidth;
    return make<GridView>({.count = props.count,
                           .renderItem = props.renderItem,
                           .itemSize = {width, width > 0 ? props.getHeight(width) : 0},
                           .gap = {GAP, GAP}});
  };
  const AppTheme::TextStyle& style = appTheme().BodyText;
  const Element message = TextLabel({Size = {WHOLE, TEXT_SIZE}, TextSize = TEXT_SIZE, Font = style.Font,
                                     TextColor = style.Color, Text = props.noItemText});
  const auto content = [=, isEmpty = props.count == 0](double innerPadding) {
    return isEmpty ? message : grid(innerPadding);
  };
  return make<AppPageWithNavigationBar>({.title = props.title,
                                         .dataStatus = props.dataStatus,
                                         .renderContentOnLoading = grid,
                                         .renderContentOnLoaded = content,
                                         .onRetry = props.onRetry});
}

}  // namespace widgets
