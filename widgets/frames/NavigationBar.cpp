#include "widgets/frames/NavigationBar.h"

#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

void NavigationBar::mapState(const kelta::State& store, Props& props) { props.platform = store[slices::Platform]; }

void NavigationBar::leave() {
  if (props.onNavigationButtonActivated) return props.onNavigationButtonActivated();
  if (props.platform == engine::Platform::Android) return dispatch(thunks::NavigateBackUp);
  dispatch(thunks::NavigateBack);
}

Element NavigationBar::render() {
  constexpr double TITLE_SIZE = 23;
  const Element icon =
      ImageLabel({Size = props.iconSize, At = HALF, Image = props.icon, ImageColor = theme().IconEmphasis});
  const Element title = TextLabel({textLook(font().Header1, theme().TextEmphasis), TextSize = TITLE_SIZE, Size = WHOLE,
                                   Text = props.title, Padding = {props.buttonLeftPadding + props.buttonSize, 0},
                                   TextEllipsis = true, props.titleAttributes});
  return Frame({props.attributes},
               {{"Title", title},
                {"NavigationButton", ImageButton({Size = props.buttonSize, At = {props.buttonLeftPadding, HALF},
                                                  Activated = [this] { leave(); }},
                                                 {{"Icon", icon}})}});
}

}  // namespace widgets
