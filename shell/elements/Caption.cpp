#include "shell/elements/Caption.h"

namespace shell {

using namespace vuxel;

Element Caption::render() {
  constexpr double MOST_LINES = 3, LINE = 34;
  const bool isShown = props.isShown && !props.text.empty();
  return Frame(
      {Size = WHOLE, ClipsDescendants = true},
      {{"Panel",
        Column({Position = {0, WHOLE}, Padding = {16, 12}, BackgroundColor = colors::SHADE,
                AnchorPoint = _shown.to(isShown ? 1 : 0).map([](double way) {
                  return Vector2{0, way};
                })},
               {{"Text", TextLabel({look(type::CAPTION, colors::TEXT), Text = props.text, TextXAlignment = Align::Start,
                                    TextWrap = true, TextEllipsis = true, Size = {WHOLE, 0}, FitContent = Axis::Y,
                                    MaxSize = Vector2{1920, MOST_LINES * LINE}})}})}});
}

}  // namespace shell
