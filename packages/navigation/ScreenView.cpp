/*
 * Draws one screen and, where its stack asks for it, a top bar above. The bar takes its height
 * from what it holds, and that height, once measured, goes through `_barHeight` to push the screen
 * down and shorten it by as much.
 */
#include "packages/navigation/ScreenView.h"

namespace navigation {

using namespace vuxel;

namespace {

constexpr double BAR_HEIGHT = 56;

}  // namespace

Element ScreenView::render() {
  const Element screen = props.screen.render(props.at);
  if (!props.hasTopBar) return Provide(props.at, {{"Screen", screen}});
  // Until the first measurement the height is 0 and the screen fills everything; at 56 it starts
  // 56 lower and is 56 shorter.
  const auto measure = [this](Object& holder) { _barHeight.set(holder.get(SizeOnScreen).y); };
  return Provide(props.at,
                 {{"Below", Frame({Position = _barHeight.map([](double height) { return Length2(0, 0, 0, height); }),
                                   Size = _barHeight.map([](double height) { return Length2(1, 0, 1, -height); })},
                                  {{"Screen", screen}})},
                  {"TopBar", Frame({Size = {WHOLE, 0}, FitContent = Axis::Y, changed(SizeOnScreen) = measure},
                                   {{"Bar", bar()}})}});
}

Element ScreenView::bar() const {
  const Header header = props.screen.header(props.at);
  // Replaces title and button alike, so the other fields of the header have no effect then.
  if (header.whole) return header.whole(props.at);
  // Places count from 1, so only from 2 on is there a screen to go back to.
  const bool leadsBack = props.at.index() > 1;
  return Frame(
      {Size = {WHOLE, BAR_HEIGHT}, header.headerStyle},
      {{"Title", TextLabel({Text = header.title, TextSize = 20, TextEllipsis = true, Position = {BAR_HEIGHT, 0},
                            Size = {WHOLE - 2 * BAR_HEIGHT, WHOLE}, header.titleStyle})},
       {"Back", Frame({Size = {BAR_HEIGHT, WHOLE}, Layout = Arrange::List, HorizontalAlignment = Align::Center,
                       VerticalAlignment = Align::Center},
                      {{"Button", leadsBack ? header.backButton(props.at) : nothing}})}});
}

}  // namespace navigation
