#include <cmath>

#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/WhileSeen.h"
#include "shell/look/Look.h"
#include "shell/look/stickCurve.h"
#include "shell/panels/Question.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double LEAST = 0.85, USUAL = 0.9;

struct ScreenEdgesProps {
  Shared<Question> question = {};  // resolves when the edges are accepted
  bool isOnTop = false;
  bool operator==(const ScreenEdgesProps&) const = default;
};

struct ScreenEdgesState {
  Vector2 part{USUAL, USUAL};  // of the picture, that the television shows
  bool operator==(const ScreenEdgesState&) const = default;
};

// Fits the shell to a television that cuts off the edges of the picture. Meanwhile `Television` draws the whole of it.
class ScreenEdges : public Component<ScreenEdgesProps, ScreenEdgesState> {
  void init() override {
    const engine::Host& host = engine::current().host();
    const Vector2 stored = host.screen.overscan.get();
    if (host.device.kind == engine::Platform::XboxOne && stored.x > 0 && stored.y > 0) setPart(stored);
  }

  void setPart(Vector2 part) {
    setState(&ScreenEdgesState::part, Vector2{std::clamp(part.x, LEAST, 1.0), std::clamp(part.y, LEAST, 1.0)});
  }
  void accept() {
    try {
      engine::current().host().screen.overscan.set(state.part);
    } catch (const Failure&) {  // the console keeps its own
    }
    const Shared<Question> question = props.question;
    dispatch(actions::CloseScreen{context<ScreenPlace>().number});
    if (question && question->end) question->end->resolve(0);
  }

  void hear(const Input& input) {
    constexpr double STEP = 2, DEAD_ZONE = 0.2;
    const auto push = [&](double x, double y) {
      if (input.state == InputState::Begin) setPart(state.part + Vector2{x / SCREEN_SIZE.x, y / SCREEN_SIZE.y});
    };
    switch (input.key) {
      case KeyCode::Thumbstick2: _stick = stickCurve({input.position.x, -input.position.y}, DEAD_ZONE); break;
      case KeyCode::DPadLeft: push(-STEP, 0); break;
      case KeyCode::DPadRight: push(STEP, 0); break;
      case KeyCode::DPadUp: push(0, -STEP); break;
      case KeyCode::DPadDown: push(0, STEP); break;
      case KeyCode::ButtonX:
        if (input.state != InputState::End) break;
        setPart({USUAL, USUAL});
        _stick = {};
        break;
      default: break;
    }
  }
  void move(double seconds) {
    constexpr double SPEED = 0.05, FASTEST = 3;
    if (_stick == Vector2()) {
      _haste = 1;
      return;
    }
    setPart(state.part + _stick * (_haste * seconds * SPEED));
    _haste = std::min(_haste + seconds, FASTEST);
  }

  Vector2 size() const {  // in whole points, the same on both sides
    return {2 * std::round(state.part.x * SCREEN_SIZE.x / 2), 2 * std::round(state.part.y * SCREEN_SIZE.y / 2)};
  }

  static Element arrow(Length2 corner, double angle) {
    return ImageLabel({Image = "kvrasset://textures/ui/Shell/ScreenAdjustment/ScreenAdjustmentArrow.png", Size = 95,
                       At = corner, Rotation = angle});
  }
  static Element hint(const char* button, const std::string& words, const Attributes& place) {
    return Row(
        {Gap = 5, VerticalAlignment = Align::Center, place},
        {{"Button", ImageLabel({Image = std::string("kvrasset://textures/ui/Shell/ButtonIcons/") + button, Size = 65})},
         {"Text", TextLabel({look(type::BUTTON, colors::TEXT), Text = words, Size = {0, 65}, FitContent = Axis::X})}});
  }

  Element render() override {
    constexpr double PICTURE = 320;
    const auto words = [](const Type& type, const char* key, Length2 at) {
      return TextLabel({look(type, colors::TEXT), Text = text(key), FitContent = Axis::XY, Position = at});
    };
    const Element edges =
        Frame({Size = {size().x, size().y}, At = HALF, selectableByLook()},
              {{"Line", ImageLabel({Image = "kvrasset://textures/ui/Shell/ScreenAdjustment/ScreenRangeOverlay.png",
                                    SliceCenter = Rect(21, 21, 41, 41), Position = -1.0, Size = WHOLE + 2})},
               {"TopLeft", arrow(0, 0)},
               {"TopRight", arrow({WHOLE, 0}, 90)},
               {"BottomRight", arrow(WHOLE, 180)},
               {"BottomLeft", arrow({0, WHOLE}, 270)}});
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonA, [this] { accept(); }}},
         .onInput = [this](const Input& input) { hear(input); },
         .isModal = true,
         .children = {
             {"Background", ImageLabel({_frames.follow(), Size = WHOLE, BackgroundColor = colors::SELECTED_TEXT,
                                        Image = "kvrasset://textures/ui/Shell/ScreenAdjustment/Background.png"})},
             {"Title", words(type::TITLE, "Shell.ScreenSizeWord", {300, 230})},
             {"Prompt", words(type::DESCRIPTION, "Shell.ResizeScreenPrompt", {300, 310})},
             {"Controller", ImageLabel({Image = "kvrasset://textures/ui/Shell/ScreenAdjustment/Controller@1080.png",
                                        Size = {480, PICTURE}, At = HALF})},
             {"Lead", Frame({Position = {HALF + 170, HALF - 1}, Size = {120, 2}, BackgroundColor = colors::TEXT})},
             {"InputHint", TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = text("Shell.ResizeScreenInputHint"),
                                      TextXAlignment = Align::Start, Position = {HALF + 306, HALF - 30}, Size = {0, 60},
                                      FitContent = Axis::X})},
             {"Reset", hint("XButton.png", text("Shell.ResetWord"),  // the middle lies between the two
                            {Position = {HALF - 25, 0.75 * WHOLE}, AnchorPoint = {1, 0.75}})},
             {"Accept", hint("AButton.png", text("Shell.AcceptWord"),
                             {Position = {HALF + 25, 0.75 * WHOLE}, AnchorPoint = {0, 0.75}})},
             {"Edges", edges}}});
  }

  Vector2 _stick;
  double _haste = 1;  // the longer it is held, the faster
  WhileSeen _frames{[this](double seconds) { move(seconds); }};
};

const ScreenRegistration SCREEN_EDGES{Screen::ScreenEdges, {.make = [](const Route& route, bool isOnTop) {
                                        return make<ScreenEdges>({.question = route.question, .isOnTop = isOnTop});
                                      }}};

}  // namespace

}  // namespace shell
