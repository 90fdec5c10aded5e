#include "app/home/IconCardList.h"

#include <algorithm>

#include "common/style/AppTheme.h"
#include "widgets/grids/GetGridLayoutSettings.h"
#include "widgets/pictures/LoadableImage.h"

namespace app {

using namespace vuxel;

Element IconCardList(const IconCardListProps& props) {
  if (props.iconUrls && props.iconUrls->empty()) {
    const AppTheme::TextStyle& look = appTheme().IconCards;
    return TextLabel({Font = look.Font, TextColor = look.Color, TextSize = props.textSize, Text = props.emptyText,
                      Size = WHOLE, TextWrap = true});
  }
  const auto [perRow, size] = GetGridLayoutSettings::Small(props.width, props.padding);
  const auto most = static_cast<std::size_t>(perRow) + 1;
  const std::vector<std::string> icons = props.iconUrls.value_or(std::vector<std::string>(most));
  Children cards;
  for (std::size_t i = 0; i < std::min(icons.size(), most); ++i) {
    cards.push_back(
        {std::to_string(i), make<widgets::LoadableImage>({.image = icons[i],
                                                          .useShimmerAnimationWhileLoading = true,
                                                          .attributes = {Size = size, props.cardAttributes}})});
  }
  return Row({Size = {props.width, size}, At = HALF, Gap = props.padding, props.attributes}, std::move(cards));
}

}  // namespace app
