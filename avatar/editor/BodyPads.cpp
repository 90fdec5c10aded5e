#include "avatar/editor/BodyPads.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "avatar/editor/KnobField.h"
#include "avatar/wardrobe/actions.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Selection.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double PAD = 224, TRIANGLE = 195;  // its height
constexpr double ROOM_FOR_KNOB = 24;

void read(const kelta::State& store, BodyPadProps& props) {
  props.avatar = store[slices::Avatar];
  props.rules = store[slices::AvatarRules];
}

Element icon(const char* name) {
  return ImageLabel({Size = 36, Image = "AE/Graphic/" + std::string(name), ImageColor = theme().IconEmphasis});
}

Element section(const char* title, double below, double gap, Children rows) {
  const Element label = TextLabel({textLook(font().Header2, theme().TextDefault), Text = text(title), Size = {WHOLE, 0},
                                   FitContent = Axis::Y, TextXAlignment = Align::Start});
  return Column({Gap = below},
                {{"Title", label}, {"Pad", Column({Gap = gap, HorizontalAlignment = Align::Center}, std::move(rows))}});
}

Element row(Align vertical, Children children) {
  return Row({FitContent = Axis::XY, Gap = 8, VerticalAlignment = vertical}, std::move(children));
}

Vector2 placeOf(const Scales& scales, const AvatarRules& rules) {  // in the triangle
  const double grown = rules.bodyType.shareOf(scales.bodyType);
  return {(1 - rules.proportion.shareOf(scales.proportion)) * grown + 0.5 * (1 - grown), 1 - grown};
}

}  // namespace

void reshape(kelta::Store& store, const std::function<void(Scales&, const AvatarRules&)>& change) {
  const kelta::State state = store.state();
  const Shared<Avatar>& avatar = state[slices::Avatar];
  if (!avatar || *avatar->type == RigType::R6) return;
  Scales scales = *avatar->scales;
  change(scales, *state[slices::AvatarRules]);
  if (scales != *avatar->scales) store.dispatch(actions::SetAvatarScales{scales});
}

void BodySizePad::mapState(const kelta::State& store, Props& props) { read(store, props); }
void BodyTypePad::mapState(const kelta::State& store, Props& props) { read(store, props); }

void BodySizePad::move(Vector2 at) const {
  dispatch(reshape, [at](Scales& scales, const AvatarRules& rules) {
    scales.height = rules.height.at(1 - at.y);
    scales.width = rules.width.at(at.x);
  });
}

Element BodySizePad::render() {
  const Scales& scales = *props.avatar->scales;
  const Vector2 at = {props.rules->width.shareOf(scales.width), 1 - props.rules->height.shareOf(scales.height)};
  const Element square = ImageLabel({Size = WHOLE, Image = "AE/Graphic/squareradar", ImageColor = theme().PlaceHolder});
  Callback<void(Vector2)> moved;
  if (*props.avatar->type == RigType::R15) moved = [this](Vector2 to) { move(to); };
  const Element pad = make<KnobField>({.at = at,
                                       .onMoved = std::move(moved),
                                       .onHeld = props.onHeld,
                                       .knobImage = "AE/Graphic/gr-slider-console",
                                       .knobSize = 30,
                                       .children = {{"Square", square}},
                                       .attributes = {Size = props.scale * PAD}});
  return section("Feature.Avatar.Label.BodySize", props.scale * 24, 8,
                 {{"Tall", icon("tall")},
                  {"Row", row(Align::Center, {{"Thin", icon("thin")}, {"Field", pad}, {"Heavy", icon("heavy")}})},
                  {"Short", icon("short")}});
}

void BodyTypePad::move(Vector2 at) const {
  dispatch(reshape, [at](Scales& scales, const AvatarRules& rules) {
    const double below = std::clamp(at.y, 0.0, 1.0);  // a finger above the triangle means its upper edge
    scales.bodyType = rules.bodyType.at(1 - below);
    const double grown = rules.bodyType.shareOf(scales.bodyType);
    scales.proportion = rules.proportion.at(grown == 0 ? 0.5 : 1 - (at.x - 0.5 * below) / grown);
  });
}

void BodyTypePad::init() {
  engine::InputService& input = engine::current().input();
  for (auto* const signal : {&input.began, &input.changed})
    listen(*signal, [this](const Input& pressed, bool) { seek(pressed); });
}

void BodyTypePad::seek(const Input& input) {
  if (input.kind != InputKind::GamepadButton && input.kind != InputKind::Thumbstick) return;
  engine::Selection& selection = engine::current().selection();
  const bool isShown = selection.canHave(*_knob, *_knob->parent());  // no other page lies over it
  const bool canMove = isShown && *props.avatar->type == RigType::R15;
  if (!canMove && selection.get() == _knob) selection.set({});
  if (canMove && !selection.get() && pushed() != Vector2()) selection.set(_knob);
}

void BodyTypePad::select() {
  _way = pushed();  // this push has led here
  engine::InputService& input = engine::current().input();
  for (auto* const signal : {&input.began, &input.changed, &input.ended})
    _pad.push_back(signal->connect([this](const Input&, bool) { steer(); }));
}

void BodyTypePad::deselect() {
  _pad.clear();
  _way = {};
}

Vector2 BodyTypePad::pushed() {
  constexpr double DEAD_ZONE = 0.5;
  const engine::InputService& input = engine::current().input();
  const auto way = [&input](KeyCode back, KeyCode on) -> double { return input.held(on) - input.held(back); };
  const Vector2 stick = input.stick(1, 1);
  _isStick = std::hypot(stick.x, stick.y) > DEAD_ZONE;
  return _isStick ? stick
                  : Vector2{way(KeyCode::DPadLeft, KeyCode::DPadRight), way(KeyCode::DPadDown, KeyCode::DPadUp)};
}

void BodyTypePad::steer() {
  const Vector2 before = std::exchange(_way, pushed());
  if (before != Vector2() || _way == Vector2()) return;
  _started = engine::now();
  step();
  if (!_isStepping) run(keepStepping());
}

void BodyTypePad::step() const {
  dispatch(reshape, [way = _way](Scales& scales, const AvatarRules& rules) {
    const double grown = rules.bodyType.shareOf(scales.bodyType);
    const double step = way.x * rules.proportion.increment;  // as far on the screen, however high the knob is
    scales.proportion = rules.proportion.limited(grown > 0 ? scales.proportion - step / grown : 0);
    scales.bodyType = rules.bodyType.limited(scales.bodyType + way.y * rules.bodyType.increment);
  });
}

Promise<Done> BodyTypePad::keepStepping() {
  constexpr double FIRST_PAUSE = 0.5, PAUSE = 0.12;
  _isStepping = true;
  double last = engine::now();
  while (_way != Vector2()) {
    co_await engine::nextFrame();
    const double now = engine::now(), since = now - last;
    const bool isDue = _isStick ? since >= 0.02 * (1 - std::hypot(_way.x, _way.y)) + 0.01
                                : now - _started >= FIRST_PAUSE && since >= PAUSE;
    if (!isDue) continue;
    step();
    last = now;
  }
  _isStepping = false;
  co_return Done{};
}

Element BodyTypePad::render() {
  const Element triangle =
      ImageLabel({Size = WHOLE, Image = "AE/Graphic/body-type-slider-background", ImageColor = theme().PlaceHolder});
  Callback<void(Vector2)> moved;
  if (*props.avatar->type == RigType::R15) moved = [this](Vector2 to) { move(to); };
  const Element pad = make<KnobField>(
      {.at = placeOf(*props.avatar->scales, *props.rules),
       .onMoved = std::move(moved),
       .onHeld = props.onHeld,
       .knobAttributes = {Ref = _knob, Selectable = true, SelectUp = _knob, SelectDown = _knob, SelectLeft = _knob,
                          SelectRight = _knob, GainedSelection = [this] { select(); },
                          LostSelection = [this] { deselect(); }},
       .children = {{"Triangle", triangle}},
       .attributes = {Size = {props.scale * PAD, props.scale * TRIANGLE}}});
  return section(
      "Feature.Avatar.Label.BodyType", props.scale * 36, ROOM_FOR_KNOB,
      {{"Row", row(Align::Start, {{"Women", icon("morfo_women")}, {"Field", pad}, {"Men", icon("morfo_men")}})},
       {"Toy", icon("minifig")}});
}

}  // namespace avatar
