#include "widgets/menus/FramePopup.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/Line.h"
#include "widgets/menus/MenuSizes.h"

namespace widgets {

using namespace vuxel;

Element FramePopup::render() {
  constexpr double DEVICE_BAR = 50;  // at the most: the sheet reaches under it
  const Length2 end = props.contentPosition;
  const auto position =
      _unfolding.way.map([end](double way) { return Length2(end.x, way * end.y + (1 - way) * (WHOLE + DEVICE_BAR)); });
  const Element ground = Frame({Size = {WHOLE, DEVICE_BAR}, BackgroundColor = theme().BackgroundUIDefault});
  const auto anchor = _unfolding.way.map([](double way) { return Vector2{0, way}; });
  const Element sheet = Column({Position = position, AnchorPoint = anchor, Size = {props.contentWidth, 0},
                                FitContent = Axis::Y, HorizontalAlignment = Align::Center, Active = true},
                               {{"Content", props.content},
                                {"Cancel", props.enableCancelButton ? renderCancelRow() : nothing},
                                {"End", Frame({Size = {WHOLE, 0}}, {{"Ground", end.y == WHOLE ? ground : nothing}})}});
  return ImageButton({Size = WHOLE, PressTint = false, Activated = [this] { _unfolding.close(); }},
                     {{"Sheet", sheet}, {"Guard", _unfolding.guard()}});
}

Element FramePopup::renderCancelRow() {
  constexpr double ICON = 20, MARGIN = 20, LEFT = MARGIN + ICON + MARGIN, RIGHT = 10;
  return ImageButton(
      {Size = {WHOLE, 1 + DEFAULT_CONTEXTUAL_MENU_CANCEL_HEIGHT}, PressTint = false,
       BackgroundColor = theme().BackgroundUIDefault, Activated = [this] { _unfolding.close(); }},
      {{"Line", Line()},
       {"Icon", ImageLabel({Size = ICON, At = {MARGIN, HALF}, Image = "UniApp/icons/navigation/close",
                            ImageColor = theme().IconDefault})},
       {"Text",
        TextLabel({textLook(font().Body, theme().TextDefault), Text = text("Feature.GamePage.LabelCancelField"),
                   TextXAlignment = Align::Start, Position = {LEFT, 1}, Size = {WHOLE - (LEFT + RIGHT), WHOLE}})}});
}

}  // namespace widgets
