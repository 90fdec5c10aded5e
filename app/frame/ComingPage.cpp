#include "app/frame/ComingPage.h"

#include "common/localization/LocalizationProvider.h"
#include "common/navigation/AppPageProperties.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

void ComingPage::mapState(const kelta::State& store, Props& props) {
  props.hasWayBack = store[slices::Navigation].history.size() > 1;
}

Element ComingPage::render() {
  const std::string& titleKey = AppPageProperties(props.page).nameLocalizationKey;
  const std::string title = titleKey.empty() ? std::string(toText(props.page)) : text(titleKey);
  const Element back =
      ImageButton({Size = 44, Position = {8, 8}, Activated = [this] { dispatch(thunks::NavigateBack); }},
                  {{"Icon", ImageLabel({Size = 36, At = HALF, Image = "UniApp/icons/navigation/pushBack",
                                        ImageColor = theme().IconEmphasis})}});
  return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault, Active = true},
               {{"Title", TextLabel({textLook(font().Title, theme().TextEmphasis), Text = title,
                                     Size = {WHOLE - 32, 60}, At = HALF, TextWrap = true})},
                {"Back", props.hasWayBack ? back : nothing}});
}

}  // namespace app
