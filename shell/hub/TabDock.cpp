#include "shell/hub/TabDock.h"

#include "common/localization/LocalizationProvider.h"
#include "engine/Local.h"
#include "engine/input/Input.h"
#include "packages/gamepad/Section.h"
#include "shell/look/sounds.h"

namespace shell {

using namespace vuxel;

namespace {

struct TabProps {
  std::string name = {};
  bool isOpen = false;
  Attributes attributes = {};
  bool operator==(const TabProps&) const = default;
};

struct TabState {
  bool isPressed = false;
  bool operator==(const TabState&) const = default;
};

class Tab : public Component<TabProps, TabState> {
  static Attributes underlined() {
    struct Line {
      ObjectRef box =
          create(Kind::Frame, {Position = {0, WHOLE + 5}, Size = {WHOLE, 4}, BackgroundColor = colors::SELECTED});
    };
    return {Selectable = true, Highlight = engine::local<Line>().box};
  }
  Element render() override {
    constexpr Type PRESSED{48, FontWeight::Light};
    const Color color = props.isOpen ? colors::TEXT : colors::QUIET_TEXT;
    return TextButton(
        {look(type::TITLE, color), Text = props.name, TextTransparency = state.isPressed ? 1.0 : 0.0, Size = {0, 72},
         FitContent = Axis::X, underlined(), PressTint = false,
         InputStart = [this](const Input& input) { press(input, true); },
         InputEnd = [this](const Input& input) { press(input, false); }, props.attributes},
        {{"Pressed", state.isPressed ? TextLabel({look(PRESSED, color), Text = props.name, Size = WHOLE}) : nothing}});
  }
  void press(const Input& input, bool isDown) {  // heard also when both come within one frame
    if (input.kind == InputKind::PointerMove) return;
    if (isDown) play(Sound::ButtonPress);
    setState(&TabState::isPressed, isDown);
  }
};

}  // namespace

std::string nameOf(HubTab tab) { return text("Shell." + std::string(toText(tab)) + "Word"); }

Element TabDock::render() {
  constexpr double REST = 112;
  Children tabs;
  for (int i = 0; i < static_cast<int>(NAMES<HubTab>.size()); ++i) {
    const auto tab = static_cast<HubTab>(i);
    const ObjectRef box = _tabs.try_emplace(tab, ObjectRef::slot()).first->second;
    const Callback<void()> select = [this, tab] { props.onSelect(tab); };
    const bool isOpen = tab == props.tab;  // else a mouse has pressed it
    const Attributes acts = {Ref = box, GainedSelection = select, Activated = isOpen ? props.onEnter : select};
    tabs.push_back({std::string(toText(tab)), make<Tab>({.name = nameOf(tab), .isOpen = isOpen, .attributes = acts})});
  }
  const Binding<double>& shown = _shown.to(props.isShown ? 1 : 0);
  return make<gamepad::Section>(
      {.isFocused = props.isFocused,
       .leads = {{Direction::Down, props.onEnter}},
       .start = _tabs.at(props.tab),
       .forgets = true,
       .attributes = {Layout = Arrange::List, FillDirection = Axis::X, Gap = 50, Size = {WHOLE, 72},
                      Position = shown.map([](double way) { return Length2(0, REST * way); }),
                      Transparency = shown.map([](double way) { return 1 - way; })},
       .children = std::move(tabs)});
}

}  // namespace shell
