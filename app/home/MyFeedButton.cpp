#include "app/home/MyFeedButton.h"

#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"

namespace app {

using namespace vuxel;

Element MyFeedButton::render() {
  const char* const image =
      _pointer.isPressed() ? "UniApp/9-slice/gr-btn-white-3px-pressed" : "UniApp/9-slice/gr-btn-white-3px";
  const Element button =
      ImageButton({_pointer.follow(), Size = {HALF, WHOLE}, At = {HALF, 0}, Image = image, SliceCenter = {3, 3, 4, 4},
                   Activated = [this] { dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::MyFeed}); }},
                  {{"Text", TextLabel({Size = WHOLE, Text = text("Feature.Home.Action.ViewMyFeed"), TextSize = 20})}});
  return Frame({Size = {WHOLE, 32}, props.attributes}, {{"Button", button}});
}

}  // namespace app
