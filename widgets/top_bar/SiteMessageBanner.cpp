#include "widgets/top_bar/SiteMessageBanner.h"

#include <algorithm>

#include "common/account/slices.h"
#include "common/navigation/slices.h"
#include "common/screen/slices.h"
#include "common/style/FixedColors.h"
#include "engine/Tasks.h"

namespace widgets {

using namespace vuxel;

void SiteMessageBanner::mapState(const kelta::State& store, Props& props) {
  props.message = store[slices::SiteMessage];
  props.route = currentRoute(store);
  props.screenHeight = store[slices::ScreenSize].y;
}

void SiteMessageBanner::init() {
  _message = props.message;
  _start = engine::now();
}

void SiteMessageBanner::willUpdate(const Props& next) {
  constexpr double LOADING = 3;  // in seconds: until then there is little to touch
  if (engine::now() - _start < LOADING || next.route != props.route) _message = next.message;
}

Element SiteMessageBanner::render() {
  constexpr double TWO_LINES = 46;
  const Element message =
      TextLabel({Text = _message.value_or(""), TextSize = 18, TextColor = Constants::Color::WHITE, TextWrap = true,
                 TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {15, 5}});
  return ScrollingFrame(
      {BackgroundColor = Constants::Color::ORANGE, Size = {WHOLE, 0}, FitContent = Axis::Y,
       MaxSize = {10000, std::max(props.screenHeight / 5, TWO_LINES)}, FitCanvas = Axis::Y, ScrollAxis = Axis::Y,
       ScrollBarThickness = 4, ScrollBarColor = Constants::Color::WHITE, props.attributes},
      {{"Message", _message ? message : nothing}});
}

}  // namespace widgets
