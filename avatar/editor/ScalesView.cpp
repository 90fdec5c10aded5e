/*
 * Lays out the body pads, the head slider and the rig switch on one scrolling page, drawn from the
 * avatar and the rules in the store. Pads and slider share _hold, which counts the held knobs in
 * _held, stops the scrolling while there are some and keeps the guard from holdTabs until the
 * count is 0 again. Each call with true therefore needs one with false, or the page stays locked.
 * The slider keeps no value of its own: moveHead changes the store, and renderHead draws from it.
 */
#include "avatar/editor/ScalesView.h"

#include <algorithm>
#include <cmath>

#include "avatar/editor/BodyPads.h"
#include "avatar/editor/KnobField.h"
#include "avatar/frame/AvatarTypeSwitch.h"
#include "avatar/pages/reports.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

namespace {

Element section(const char* title, double gap, Element control) {
  const Element label = TextLabel({textLook(font().Header2, theme().TextDefault), Text = text(title), Size = {WHOLE, 0},
                                   FitContent = Axis::Y, TextXAlignment = Align::Start});
  return Column({Gap = gap, PaddingBottom = 24}, {{"Title", label}, {"Control", std::move(control)}});
}

}  // namespace

void ScalesView::mapState(const kelta::State& store, Props& props) {
  props.avatar = store[slices::Avatar];
  props.rules = store[slices::AvatarRules];
}

void ScalesView::moveHead(double share) const {
  dispatch(reshape, [share](Scales& scales, const AvatarRules& rules) {
    const double step = rules.head.increment;
    // Half a step added before the floor rounds to the nearest step: with a step of 0.05, 0.97
    // gives floor(19.9) = 19 and so 0.95. The limit is applied to the rounded value.
    scales.head = rules.head.limited(std::floor((rules.head.at(share) + step / 2) / step) * step);
  });
  // Read after the dispatch, so that the report carries the head size from the store and not the
  // raw share.
  const kelta::State state = service<kelta::Store>().state();
  if (const Shared<Avatar>& avatar = state[slices::Avatar])
    reports::setHeadSize(state, service<Analytics>().EventStream, avatar->scales->head);
}

// The upper pad shall be seen whole, with its title and its knob, beside the figure that it shapes.
void ScalesView::fitPads(double height) {
  constexpr double LEAST = 0.5, FIXED = 58, PAD = 231;
  // The scale is full from a height of 289 on, which is 58 + 231, and stays at 0.5 from 173.5
  // downwards. A height of 0 leaves the last scale in place.
  if (height > 0) setState(&ScalesViewState::padScale, std::clamp((height - FIXED) / PAD, LEAST, 1.0));
}

Element ScalesView::renderHead() {
  constexpr double HEIGHT = 36, MARGIN = 9, LINE = 4;
  const double share = props.rules->head.shareOf(props.avatar->scales->head);
  const auto line = [](Length width, const Color& color) {
    return ImageLabel({Size = {width, LINE}, Image = "AE/Graphic/slidermeter", ImageColor = color});
  };
  Callback<void(Vector2)> moved;
  // For any other rig the callback stays empty: the slider shows the size, but does not lead to
  // moveHead.
  if (*props.avatar->type == RigType::R15) moved = [this](Vector2 at) { moveHead(at.x); };
  return Frame({Size = {WHOLE, HEIGHT}},
               {{"Slider", make<KnobField>({.at = {share, 0.5},
                                            .onMoved = std::move(moved),
                                            .onHeld = _hold,
                                            .children = {{"Line", line(WHOLE, theme().UIMuted)},
                                                         {"Done", line(share * WHOLE, theme().SystemPrimaryDefault)}},
                                            .attributes = {Size = {WHOLE - 2 * MARGIN, LINE}, At = HALF}})}});
}

Element ScalesView::render() {
  // renderHead dereferences the avatar without a check and relies on this return.
  if (!props.avatar) return nothing;
  return ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Elastic = Pull::Always,
       ScrollingEnabled = _canScroll, Padding = {24, 20, 24, 0}, Layout = Arrange::List, Gap = 10,
       changed(WindowSize) = [this](Object& page) { fitPads(page.get(WindowSize).y); }},
      {{"BodyType", make<BodyTypePad>({.scale = state.padScale, .onHeld = _hold})},
       {"BodySize", make<BodySizePad>({.scale = state.padScale, .onHeld = _hold})},
       {"HeadSize", section("Feature.Avatar.Label.HeadSize", 11, renderHead())},
       {"AvatarType", section("Feature.Avatar.Label.R6R15", 3, make<AvatarTypeSwitch>({}))}});
}

}  // namespace avatar
