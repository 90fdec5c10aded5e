#include "widgets/top_bar/SiteMessageBanner.h"

#include "common/account/slices.h"
#include "common/style/FixedColors.h"

namespace widgets {

using namespace vuxel;

void SiteMessageBanner::mapState(const kelta::State& store, Props& props) {
  props.message = store[slices::SiteMessage];
}

Element SiteMessageBanner::render() {
  const Element message =
      TextLabel({Text = props.message.value_or(""), TextSize = 18, TextColor = Constants::Color::WHITE, TextWrap = true,
                 TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {15, 5}});
  return Column({BackgroundColor = Constants::Color::ORANGE, props.attributes},
                {{"Message", props.message ? message : nothing}});
}

}  // namespace widgets
