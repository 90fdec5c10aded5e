#include "app/sign_up/PagingLabelsScrollView.h"

#include "app/sign_up/ScrollingPicker.h"
#include "common/style/Colors.h"

namespace app {

using namespace vuxel;

Element PagingLabelsScrollView::render() {
  constexpr double DOT = 10, DOTS = 40, APART = 50;
  const auto turnTo = [this](std::size_t page) { setState(&PagingLabelsScrollViewState::current, page); };
  const auto page = [texts = props.labelsTextArray](std::size_t i) {
    return TextLabel({Text = texts[i], TextSize = 40, TextColor = Colors::White, TextWrap = true, Size = WHOLE});
  };
  const Element pages = make<ScrollingPicker>({.count = props.labelsTextArray.size(),
                                               .entrySize = props.width,
                                               .isHorizontal = true,
                                               .renderEntry = page,
                                               .target = static_cast<double>(state.current),
                                               .onSelected = turnTo,
                                               .attributes = {Size = {props.width, props.contentHeight - DOTS}}});
  Children dots;
  for (std::size_t i = 0; i < props.labelsTextArray.size(); ++i) {
    const Element dot =
        Frame({Size = DOT, At = HALF, BackgroundColor = i == state.current ? Colors::White : Colors::Graphite});
    dots.push_back(
        {std::to_string(i + 1), ImageButton({Size = {APART, DOTS}, Activated = [=] { turnTo(i); }}, {{"Dot", dot}})});
  }
  return Column({Size = {props.width, props.contentHeight}, HorizontalAlignment = Align::Center, props.attributes},
                {{"Pages", pages}, {"Dots", Row({}, std::move(dots))}});
}

}  // namespace app
