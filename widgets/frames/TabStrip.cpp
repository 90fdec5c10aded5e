#include "widgets/frames/TabStrip.h"

#include <algorithm>
#include <numeric>

#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "common/text/Text.h"

namespace widgets {

using namespace vuxel;

namespace {

// How much wider each tab must be for the strip to end within one. Where it does, they stay.
double stretchOf(const std::vector<double>& widths, double room) {
  constexpr double SOME = 36;
  double before = 0, stretch = 0;
  for (std::size_t i = 0; i < widths.size() && before < room; before += widths[i++]) {
    if (room - before >= SOME && before + widths[i] - room >= SOME) return 0;
    const double left = room - before - widths[i] / 2;
    if (i > 0 && left >= 0) stretch = left / (static_cast<double>(i) + 0.5);
  }
  return stretch;
}

}  // namespace

std::vector<double> TabStrip::widths() const {
  constexpr double PADDING = 12, LEAST = 72;
  const Attributes look = textLook(font().Body, theme().TextEmphasis);
  std::vector<double> all, slim;  // those that nobody misses with a finger, and those that hold their label
  for (const std::string& label : props.labels) {
    const double width = TextUtility::GetTextWidth(label, *look.get(Font), *look.get(TextSize)) + 1;
    all.push_back(std::max(width, LEAST) + 2 * PADDING);
    slim.push_back(width + 2 * PADDING);
  }
  const auto fits = [this](const std::vector<double>& some) {
    return std::reduce(some.begin(), some.end()) <= state.width;
  };
  if (!fits(all) && fits(slim)) all = slim;
  const double count = static_cast<double>(all.size()), share = state.width / count;
  const double rest = state.width - std::reduce(all.begin(), all.end());
  const double stretch = rest >= 0 ? rest / count : stretchOf(all, state.width);
  const bool areEqual = std::ranges::max(all) <= share;
  for (double& width : all) width = areEqual ? share : width + stretch;
  return all;
}

void TabStrip::didUpdate(const Props&, const TabStripState& before) {
  if (state.width == before.width) return;
  const std::vector<double> widths = this->widths();
  const auto selected = widths.begin() + static_cast<std::ptrdiff_t>(std::min(props.selected, widths.size()));
  const double left = std::reduce(widths.begin(), selected);
  const bool isBeyond = selected != widths.end() && left + *selected > state.width;
  _strip->set(CanvasPosition = Vector2{isBeyond ? left : 0, 0});
}

void TabStrip::reveal(const Object& tab) {
  const double left = tab.get(PositionOnScreen).x - _strip->get(PositionOnScreen).x;
  const double beyond = left + tab.get(SizeOnScreen).x - _strip->get(SizeOnScreen).x;
  const double position = _strip->get(CanvasPosition).x;
  _way.reset(position);
  if (left < 0 || beyond > 0) _way.setGoal(position + (left < 0 ? left : beyond));
}

Element TabStrip::render() {
  constexpr double HEIGHT = 30;
  const Element line =
      Frame({Size = {WHOLE, props.lineHeight}, At = {0, WHOLE}, BackgroundColor = Constants::Color::BLUE_PRIMARY});
  const std::vector<double> widths = this->widths();
  Children tabs;
  for (std::size_t i = 0; i < widths.size(); ++i) {
    const auto select = [this, i](Object& tab) {
      reveal(tab);
      if (i != props.selected) props.onSelected(i);
    };
    tabs.push_back(
        {std::to_string(i + 1),
         TextButton({textLook(font().Body, theme().TextEmphasis), Text = props.labels[i], Size = {widths[i], WHOLE},
                     Activated = [select](Object& tab, const Input&) { select(tab); }},
                    {{"Line", i == props.selected ? line : nothing}})});
  }
  return ScrollingFrame(
      {Ref = _strip, Size = {WHOLE, HEIGHT}, BackgroundColor = theme().BackgroundUIDefault, Layout = Arrange::List,
       FillDirection = Axis::X, FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0,
       InputStart = [this] { _way.stop(); },
       changed(SizeOnScreen) = [this](Object& strip) { setState(&TabStripState::width, strip.get(SizeOnScreen).x); },
       props.attributes},
      std::move(tabs));
}

}  // namespace widgets
