#include "packages/uikivo/SlideFromTopToast.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/uikivo/Style.h"

namespace uikivo {

using namespace vuxel;

namespace {

constexpr vello::Spring MOVE{2.5, 1};
constexpr double MAX_WIDTH = 400;
constexpr double MIN_HEIGHT = 48;
constexpr double ICON_SIZE = 24;
constexpr double MARGIN = 12;  // beside the toast, and round what it holds

Element line(const std::string& text, const TextLook& look, double width) {
  return TextLabel({textLook(look, theme().SystemPrimaryContent), Text = text, FitContent = Axis::XY, TextWrap = true,
                    MaxSize = {width, 200}, TextXAlignment = Align::Start});
}

}  // namespace

void SlideFromTopToast::init() {
  Live<Vector2>& viewport = engine::current().host().screen.viewport;
  const auto measure = [this, &viewport] { setState(&SlideFromTopToastState::screenWidth, viewport.get().x); };
  measure();
  listen(viewport.changed, measure);
}

Element SlideFromTopToast::render() {
  const ToastContent& content = props.toastContent;
  const Length2 place = props.position.value_or(Length2(0.5, 0, 0, 20));
  constexpr double BEYOND = 40;  // a status bar above the layer
  const auto placeAt = [place](double way) {
    return Length2(place.x, {place.y.scale * way, place.y.offset * way - BEYOND * (1 - way)});
  };
  const Element icon =
      content.iconImage.isEmpty()
          ? nothing
          : ImageLabel({content.iconImage, Size = ICON_SIZE, ImageColor = theme().SystemPrimaryContent});
  const bool isScreenKnown = state.screenWidth > 1;
  const double width = isScreenKnown ? std::min(MAX_WIDTH, state.screenWidth - 2 * MARGIN) : MAX_WIDTH;
  const double textWidth = width - 2 * MARGIN - (icon ? ICON_SIZE + MARGIN : 0);
  const Element texts = Column(
      {FitContent = Axis::XY},
      {{"Title", line(content.toastTitle, font().CaptionHeader, textWidth)},
       {"Subtitle", content.toastSubtitle ? line(*content.toastSubtitle, font().CaptionBody, textWidth) : nothing}});

  return ImageButton(
      {Position = _way.map(placeAt), AnchorPoint = _way.map([](double way) {
         return Vector2{0.5, 1 - way};
       }),
       Visible = _way.map([](double way) { return way > 0; }), buttonFill(theme().SystemPrimaryDefault),
       Layout = Arrange::List, FillDirection = Axis::X, Gap = MARGIN, VerticalAlignment = Align::Center,
       HorizontalAlignment = Align::Center, Padding = {MARGIN, 10}, FitContent = Axis::XY, MinSize = {0, MIN_HEIGHT},
       MaxSize = {width, 400}, Activated = [this] { props.toastContent.onActivated(); }, props.attributes},
      {{"Icon", icon}, {"Texts", texts}});
}

void SlideFromTopToast::didMount() {
  if (props.show) enter();
}

void SlideFromTopToast::didUpdate(const Props& previous, const SlideFromTopToastState&) {
  const bool isNewMessage = props.toastContent.toastTitle != previous.toastContent.toastTitle ||
                            props.toastContent.toastSubtitle != previous.toastContent.toastSubtitle;
  if (!props.show) {
    leave();
  } else if (!previous.show || isNewMessage) {
    enter();
  }
}

void SlideFromTopToast::enter() {
  ++_showings;
  _phase = Phase::Entering;
  _motor.setGoal(1, MOVE);
}

void SlideFromTopToast::leave() {
  if (_phase == Phase::Hidden || _phase == Phase::Leaving) return;
  _phase = Phase::Leaving;
  _motor.setGoal(0, MOVE);
}

void SlideFromTopToast::arrived() {
  if (_phase == Phase::Leaving) {
    _phase = Phase::Hidden;
    props.toastContent.onDismissed();
  } else {
    _phase = Phase::Standing;
    after(props.duration, [this, showing = _showings] {
      if (showing == _showings) leave();
    });
  }
}

}  // namespace uikivo
