#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Tasks.h"
#include "engine/input/Input.h"
#include "packages/gamepad/Section.h"
#include "packages/vello/Motor.h"
#include "shell/elements/ScrollingText.h"
#include "shell/elements/ShellButton.h"
#include "shell/elements/Spinner.h"
#include "shell/panels/Question.h"
#include "shell/screens/actions.h"
#include "shell/screens/reports.h"

namespace shell {

using namespace vuxel;

namespace {

std::string read(const Words& words) {
  const std::string message = words.key.empty() ? words.given : text(words.key, words.arguments);
  if (words.within.empty() || message.empty()) return message;
  TextArguments arguments = words.arguments;
  arguments.insert_or_assign(words.name, message);
  return text(words.within, arguments);
}

struct PanelProps {
  Shared<Question> question = {};
  bool isOnTop = false;
  bool operator==(const PanelProps&) const = default;
};

class Panel : public Component<PanelProps> {
  const PanelContent& content() const { return props.question->content; }

  void didMount() override {
    _quietSince = engine::now();
    if (content().sound) play(*content().sound);
    if (content().message) count(*content().message);
    _motor.setGoal(1, motions::PANEL);
    // A press that comes too soon begins the pause anew, also where it reaches no button.
    listen(engine::current().input().began, [this](const Input& input, bool) {
      const bool isPress =
          input.key == KeyCode::ButtonA || input.kind == InputKind::Mouse || input.kind == InputKind::Touch;
      if (isPress && engine::now() - _quietSince < content().pause) _quietSince = engine::now();
    });
  }
  void didUpdate(const PanelProps& previous, const NoState&) override {
    if (props.isOnTop && !previous.isOnTop) _quietSince = engine::now();  // another lay above it
  }
  void count(const Message& message) const {
    const bool isError = message.kind == Message::Kind::Error;
    const std::string kind = isError ? "Error" : "Alert", number = std::to_string(message.number);
    reportCounter(service<Analytics>(), kind + "-" + number);
    reportEvent(service<Analytics>(), kind, {{isError ? "ErrorCode" : "AlertId", number}});
  }

  void answer(std::optional<int> button) {
    if (!props.isOnTop || !props.question->end) return;
    if (button && _pressedAt - _quietSince < content().pause) return;  // in a hurry: nobody has read it yet
    if (button) play(Sound::ButtonPress);
    const Shared<Question> question = props.question;
    dispatch(actions::CloseScreen{context<ScreenPlace>().number});
    question->end->resolve(button);
  }

  Element render() override {
    const Element inside = content().look == PanelLook::SideBar   ? sideBar()
                           : content().look == PanelLook::Waiting ? make<Spinner>({})
                                                                  : band();
    return make<gamepad::Section>({.isFocused = props.isOnTop,
                                   .keys = {{KeyCode::ButtonB, [this] { answer(std::nullopt); }}},
                                   .isModal = true,
                                   .start = _first,
                                   .children = {{"Inside", inside}}});
  }

  Element label(const Type& type, const std::string& words, double y, Vector2 size) const {
    const bool isWrapped = size.y > 100;
    return TextLabel({fittingLook(type, colors::TEXT), Text = words, TextXAlignment = Align::Start,
                      TextYAlignment = isWrapped ? Align::Start : Align::Center, TextWrap = isWrapped,
                      Position = {0, y}, Size = {size.x, size.y}});
  }

  Element words(double y, Vector2 size) const {  // what others have written can be of any length
    const std::string text = read(content().text);
    if (content().text.given.empty()) return label(type::TEXT, text, y, size);
    return make<ScrollingText>(
        {.text = text, .type = type::TEXT, .attributes = {Position = {0, y}, Size = {size.x, size.y}}});
  }

  Element band() {
    Children buttons;
    for (int i = 0; i < static_cast<int>(content().buttons.size()); ++i) {
      buttons.push_back({std::to_string(i), make<ShellButton>({.text = read(content().buttons[i]),
                                                               .onPress = [this, i] { answer(i); },
                                                               .attributes = {Ref = slotOf(i), _press}})});
    }
    constexpr double WIDTH = 1044;
    const std::string amount = read(content().amount);
    const double top = amount.empty() ? 198 : 252, bottom = content().details ? 410 : 502;
    const double titleTop = content().level >= Level::Message && amount.empty() ? 100 : 82;
    const Attributes detailsPlace =
        content().buttons.empty() ? Attributes{Size = WHOLE} : Attributes{Position = {0, 418}, Size = {762, 96}};
    const Element column = Frame(
        {Position = {776, 0}, Size = {WIDTH, WHOLE}},
        {{"Title", label(type::TITLE, read(content().title), titleTop, {WIDTH, 72})},
         {"Amount", amount.empty() ? nothing
                                   : Row({Gap = 12, Position = {0, 158}, VerticalAlignment = Align::Center},
                                         {{"Icon", content().amountIcon.empty()
                                                       ? nothing
                                                       : ImageLabel({Image = content().amountIcon, Size = 42})},
                                          {"Text", TextLabel({look({48, FontWeight::Bold}, content().amountColor),
                                                              Text = amount, Size = {0, 64}, FitContent = Axis::X})}})},
         {"Text", words(top, {762, bottom - top})},
         {"Details", Frame(detailsPlace, {{"Inside", content().details}})},
         {"Buttons", Row({Gap = 14, Position = {0, WHOLE - 166}, Size = {WHOLE, 66}}, std::move(buttons))}});
    const Element picture = Frame(
        {Position = {100, 24}, Size = {576, 642}, BackgroundColor = content().pictureGround, ClipsDescendants = true},
        {{"Picture", ImageLabel({Image = content().picture, At = HALF, ScaleType = PictureFit::Fit,
                                 Size = {content().pictureSize.x, content().pictureSize.y}})}});
    constexpr double TOP = 225, HEIGHT = 690;
    const Vector2 corner = {TITLE_SAFE.min.x, TITLE_SAFE.max.y};
    return Fragment(
        {{"Ground",
          Frame({Position = {-BEYOND.x, TOP}, Size = {WHOLE + 2 * BEYOND.x, HEIGHT}, BackgroundColor = colors::PANEL})},
         {"Band", Frame({Position = {0, TOP}, Size = {WHOLE, HEIGHT}}, {{"Picture", picture}, {"Words", column}})},
         {"Corner", Frame({Position = {corner.x, TOP + HEIGHT}, Size = {0, corner.y - TOP - HEIGHT}},
                          {{"Inside", content().corner}})}});
  }

  Element sideBar() {
    constexpr double WIDTH = 0.3, TOP = 156, BESIDE = 65;
    Children lines;
    for (int i = 0; i < static_cast<int>(content().buttons.size()); ++i) {
      lines.push_back(
          {std::to_string(i), make<ShellButton>({.text = read(content().buttons[i]),
                                                 .size = {WIDTH * SCREEN_SIZE.x + BEYOND.x, 75},
                                                 .onPress = [this, i] { answer(i); },
                                                 .isLine = true,
                                                 .attributes = {Ref = slotOf(i), _press, PaddingRight = BEYOND.x}})});
    }
    if (lines.empty()) {
      lines.push_back({"Text", TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = read(content().text),
                                          TextXAlignment = Align::Start, TextYAlignment = Align::Start, TextWrap = true,
                                          Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {BESIDE, 0}})});
    }
    return Column({PaddingTop = TOP + BEYOND.y, Size = {WIDTH * SCREEN_SIZE.x + BEYOND.x, WHOLE + 2 * BEYOND.y},
                   BackgroundColor = colors::PANEL, Position = _way.map([](double way) {
                     return Length2(1 - WIDTH * way, (1 - way) * BEYOND.x, 0, -BEYOND.y);
                   })},
                  std::move(lines));
  }

  ObjectRef slotOf(int button) const { return button == content().firstButton ? _first : ObjectRef(); }

  double _quietSince = 0, _pressedAt = 0;
  const Attributes _press = {InputStart = [this] { _pressedAt = engine::now(); }};
  const ObjectRef _first = ObjectRef::slot();
  Binding<double> _way{0};  // in from the side
  vello::Motor _motor{0, [this](double way) { _way.set(way); }};
};

const ScreenRegistration PANEL{
    Screen::Panel,
    {.make = [](const Route& route,
                bool isOnTop) { return make<Panel>({.question = route.question, .isOnTop = isOnTop}); },
     .report = [](const kelta::State&, const Route& route) { return route.question->content.report; },
     .level = [](const Route& route) { return route.question->content.level; },
     .hidesBelow = false}};

}  // namespace

}  // namespace shell
