#include "app/home/HomePageWidget.h"

#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/frames/Widget.h"

namespace app {

using namespace vuxel;

Element HomePageWidget(const HomePageWidgetProps& props) {
  constexpr double SIDE = 20;
  const auto& look = appTheme().Widget;
  const Element card = widgets::Widget(
      {.title = {.icon = props.icon,
                 .text = props.title,
                 .textAttributes = {Font = look.Header.Font, TextColor = look.Header.Color, TextSize = 24},
                 .attributes = {Padding = {SIDE, 11, SIDE, 20}}},
       .content = props.content,
       .contentAttributes = {Padding = {SIDE, 0, SIDE, 30}},
       .attributes = buttonFill(look.Background)});
  return ImageButton({Size = {WHOLE, 0}, FitContent = Axis::Y, Activated = [press = props.onActivated] { press(); }},
                     {{"Card", card}});
}

}  // namespace app
