#include "widgets/sheets/PeekView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/configuration/Features.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/motion/Scroll.h"
#include "widgets/frames/DropShadow.h"

namespace widgets {

using namespace vuxel;
using enum PeekViewState;

namespace {
constexpr double PEEK_HEADER_HEIGHT = 25;
}

void PeekView::init() {
  engine::InputService& input = engine::current().input();
  listen(input.began, [this](const Input& began, bool) {
    if (began.kind == InputKind::Touch) ++_touches;
  });
  listen(input.ended, [this](const Input& ended, bool) {
    if (ended.kind != InputKind::Touch) return;
    _touches = std::max(_touches - 1, 0);
    settle(_surface->get(ScrollVelocity).y);
  });
}

void PeekView::didMount() {
  if (props.hidden) return;
  const PeekViewState first = props.mountAsFullView ? Full : Brief;
  props.mountAnimation ? goTo(first) : arrive(first);
}

// Whole pixels, so that whoever compares finds the sheet there.
double PeekView::offsetOf(PeekViewState state) const {
  const double full = std::round(_place.get().height);
  switch (state) {
    case Hidden: return 0;
    case Closed: return props.showDraggerInClosedState ? PEEK_HEADER_HEIGHT : 0;
    case Brief: return std::min(std::round(props.briefViewContentHeight.of(full)) + PEEK_HEADER_HEIGHT, full);
    case Full: return full;
    case Extended: break;
  }
  return _place.get().offset;
}

PeekViewState PeekView::stateAfter(double velocity, bool isWheel) const {
  constexpr double SWIPE_VELOCITY_THRESHOLD = 500;
  const double offset = _place.get().offset, brief = offsetOf(Brief), full = offsetOf(Full);
  const bool isUp = velocity < 0;
  const bool isDown = velocity > 0;
  if (offset > full) {
    const bool wasFull = _state == Full || _state == Extended || (_state == Brief && brief == full);
    return isUp && !wasFull ? Full : Extended;
  }
  if (offset > brief) {
    if (_state == Extended) return Full;
    const double share = (offset - brief) / (full - brief);
    if (_state != Full) return isUp || share > 0.2 ? Full : Brief;
    const bool isSlip = !isWheel && velocity <= SWIPE_VELOCITY_THRESHOLD;
    if ((!isDown || isSlip) && share >= 0.8) return Full;
    return props.canDragFullViewToBrief && velocity <= SWIPE_VELOCITY_THRESHOLD ? Brief : Closed;
  }
  if (_state == Brief) return isDown || offset < 0.8 * brief ? Closed : Brief;
  return isUp || offset > 0.2 * brief ? Brief : Closed;
}

void PeekView::resize(double height) {
  const Place before = _place.get();
  place({height, before.offset});
  if (!_isMoving) put(_state == Extended ? before.offset + height - before.height : offsetOf(_state));
}

void PeekView::follow(Object& surface) {
  const double offset = surface.get(CanvasPosition).y, whole = std::round(offset);
  if (offset != whole) return surface.set(CanvasPosition = Vector2{0, whole});
  const double velocity = surface.get(ScrollVelocity).y, way = _place.get().offset - offset;
  place({_place.get().height, offset});
  const bool isWheel = velocity == 0;  // which moves it without one
  settle(isWheel ? way : velocity, isWheel);
}

void PeekView::place(const Place& next) {
  _place.set(next);
  const double brief = offsetOf(Brief), full = offsetOf(Full);
  const double way = std::max(next.offset - brief, 0.0);
  props.briefToFullTransitionPercent(next.offset < full ? (way > 0 ? way / (full - brief) : 0) : 1);
}

void PeekView::put(double offset) {
  const bool wasMoving = std::exchange(_isMoving, true);
  _surface->set(CanvasPosition = Vector2{0, offset});
  _isMoving = wasMoving;
}

void PeekView::settle(double velocity, bool isWheel) {
  if (_isMoving || _touches > 0 || _state == Hidden) return;
  const PeekViewState next = stateAfter(velocity, isWheel);
  if (next == Extended) return arrive(next);
  if (next != _state || velocity != 0 || _place.get().offset != offsetOf(next)) goTo(next);
}

void PeekView::followHidden() {
  if (props.hidden != (_state == Hidden)) goTo(props.hidden ? Hidden : Brief);
}

void PeekView::tapHeader() {
  if (_state == Closed) return goTo(Brief);
  if (_state == Brief && offsetOf(Brief) < offsetOf(Full)) return goTo(Full);
  if (_state == Brief || _state == Full) goTo(Closed);
}

void PeekView::goTo(PeekViewState state) {
  if (_isMoving) return;
  _isMoving = true;
  engine::current().scrolling().stopInertia(*_surface);
  run(move(state));
}

Promise<Done> PeekView::move(PeekViewState state) {
  constexpr double GO_TO_TRANSITION_TIME = 0.35;
  constexpr double TRANSITION_FUNC_CONSTANT = std::numbers::pi / 2 * 0.55 / GO_TO_TRANSITION_TIME;
  constexpr double FRAMES = 60;  // a second, of which each goes this part of the way that is left
  const double start = engine::now();
  while (true) {
    const double seconds = co_await nextFrame(), time = engine::now() - start;
    engine::current().scrolling().stopInertia(*_surface);
    if (time >= GO_TO_TRANSITION_TIME) break;
    const double left = std::pow(1 - std::sin(time * TRANSITION_FUNC_CONSTANT), seconds * FRAMES);
    put(offsetOf(state) + (_place.get().offset - offsetOf(state)) * left);
  }
  arrive(state);
  co_return Done{};
}

void PeekView::arrive(PeekViewState state) {
  const PeekViewState before = std::exchange(_state, state);
  put(offsetOf(state));
  _isMoving = false;
  followHidden();
  if (state != before) props.viewStateChanged(state, before);  // who may remove the sheet
}

Element PeekView::renderSurface() {
  const double docked = props.bottomDockedContainerHeight;
  const Element handle =
      ImageLabel({Size = {0.15 * WHOLE, 5}, At = HALF, Image = "UniApp/buttons/line", ImageColor = theme().UIEmphasis});
  const Element header =
      ImageButton({Size = {WHOLE, PEEK_HEADER_HEIGHT}, PressTint = false, Activated = [this] { tapHeader(); }},
                  {{"Handle", handle}});
  const auto filling = [=](const Place& at) { return Vector2{0, at.height - PEEK_HEADER_HEIGHT - docked}; };
  return ScrollingFrame(
      {Ref = _surface, Size = _place.map([](const Place& at) { return Length2(WHOLE, at.height); }),
       Position = _place.map([](const Place& at) { return Length2(0, at.offset - at.height); }),
       Active = flags::FFlagPeekViewSinkInputTo3dView(), Layout = Arrange::List, FitCanvas = Axis::Y,
       ScrollAxis = Axis::Y, ScrollBarThickness = 0,
       changed(CanvasPosition) = [this](Object& frame) { follow(frame); }},
      {{"Above", Frame({Size = WHOLE})},
       {"Header", header},
       {"Content", Column({MinSize = _place.map(filling)}, props.children)},  // so that a short one can be `Full`
       {"DockedRoom", Frame({Size = {WHOLE, docked}})}});
}

Element PeekView::render() {
  constexpr double CORNER = 9, SHADOW_BESIDE = 8, SHADOW_ABOVE = 6;
  const double docked = props.bottomDockedContainerHeight;
  const Element shadow = ImageLabel(
      {dropShadow(), Size = _place.map([](const Place& at) { return Length2(WHOLE + 2 * SHADOW_BESIDE, at.offset); }),
       Position =
           _place.map([](const Place& at) { return Length2(-SHADOW_BESIDE, WHOLE - at.offset - SHADOW_ABOVE); })});
  const Element bar =
      Frame({Size = {WHOLE, docked}, Position = _place.map([=](const Place& at) {
               return Length2(0, std::max(at.offset - docked, PEEK_HEADER_HEIGHT));
             }),
             Active = _place.map([=](const Place& at) { return at.offset > PEEK_HEADER_HEIGHT + docked; })},
            {{"Content", props.bottomDockedContainerContent}});
  const Element sheet =
      Frame({ClipsDescendants = true, Size = _place.map([](const Place& at) { return Length2(WHOLE, at.offset); }),
             Position = _place.map([](const Place& at) { return Length2(0, WHOLE - at.offset); })},
            {{"Background", ImageLabel({buttonFill(theme().BackgroundDefault), Size = {WHOLE, WHOLE + CORNER}})},
             {"Surface", renderSurface()},
             {"Docked", docked > 0 ? bar : nothing}});
  return Frame({Size = WHOLE, ClipsDescendants = true,
                changed(SizeOnScreen) = [this](const Object& frame) { resize(frame.get(SizeOnScreen).y); }},
               {{"Shadow", shadow}, {"Sheet", sheet}});
}

}  // namespace widgets
