#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Selected.h"
#include "shell/elements/plate.h"
#include "shell/look/Look.h"
#include "shell/look/isOnConsole.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/TitledScreen.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

struct SettingsTileProps {
  std::string text = {}, icon = {};
  Callback<void(const Input&)> onPress = {};
  Attributes attributes = {};
  bool operator==(const SettingsTileProps&) const = default;
};

class SettingsTile : public Component<SettingsTileProps> {
  Element render() override {
    const auto press = [this](const Input& input) {
      play(Sound::ButtonPress);
      props.onPress(input);
    };
    return ImageButton(
        {plate(_selected ? colors::OWNED_TILE : colors::TILE), Size = {394, 612}, selectable(), Activated = press,
         _selected.follow(), props.attributes},
        {{"Icon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/" + props.icon, Size = 200, At = HALF})},
         {"Text", TextLabel({fittingLook(type::TEXT, colors::TEXT), Text = props.text, TextWrap = true,
                             Position = {16, WHOLE - 156}, Size = {WHOLE - 32, 120}})}});
  }

  gamepad::Selected _selected{*this};
};

struct SettingsScreenProps {
  bool isOnTop = false;
  bool operator==(const SettingsScreenProps&) const = default;
};

class SettingsScreen : public Component<SettingsScreenProps> {
  void willUnmount() override {
    if (_bridge) (void)_bridge->saveSettings();
  }

  // A window of the console's own.
  template <class Show>
  Promise<Done> show(Show window) {
    const auto busy = _busy.enter();
    if (!busy) co_return Done{};
    if (!isOnConsole()) {
      co_await tell(service<kelta::Store>(), messages::NOT_IN_TOOL);
    } else if (_bridge) {
      co_await window(*_bridge).outcome();
    }
    co_return Done{};
  }

  std::string version() const {
    const std::string numbers = !isOnConsole() ? "1.0.0.0" : _bridge ? _bridge->version() : "1.1.1.1";
    const std::vector<std::string_view> parts = split(numbers, ".");
    const auto part = [&](std::size_t place) { return place < parts.size() ? parts[place] : "0"; };
    return text("Shell.VersionIdString",
                {{"major", part(0)}, {"minor", part(1)}, {"build", part(2)}, {"revision", part(3)}});
  }

  Element render() override {
    const auto openAccount = [this](const Input&) { dispatch(actions::OpenScreen{{.screen = Screen::Account}}); };
    const auto switchProfile = [this](const Input& input) {
      const int gamepad = std::max(input.gamepad, 1);
      run(show([gamepad](engine::ConsoleBridge& console) { return console.pickAccount(gamepad); }));
    };
    const auto adjust = [this](const Input&) { (void)adjustEdges(service<kelta::Store>()); };
    const auto help = [this](const Input&) {
      run(show([](engine::ConsoleBridge& console) { return console.showHelp(); }));
    };
    const Element tiles = Row(
        {Gap = 40, Position = {12, 220}},
        {{"Account",
          make<SettingsTile>({.text = text("Shell.AccountWord"), .icon = "AccountIcon.png", .onPress = openAccount})},
         {"Profile",
          make<SettingsTile>(
              {.text = text("Shell.SwitchProfileWord"), .icon = "ProfileIcon.png", .onPress = switchProfile})},
         {"Edges", make<SettingsTile>({.text = text("Shell.OverscanWord"), .icon = "TVIcon.png", .onPress = adjust})},
         {"Help", make<SettingsTile>({.text = text("Shell.HelpWord"), .icon = "HelpIcon.png", .onPress = help})}});
    return make<TitledScreen>({.title = text("Shell.SettingsWord"),
                               .isOnTop = props.isOnTop,
                               .children = {{"Tiles", tiles},
                                            {"Version", TextLabel({look(type::TEXT, colors::TEXT), Text = version(),
                                                                   FitContent = Axis::XY, At = WHOLE})}}});
  }

  const std::shared_ptr<engine::ConsoleBridge> _bridge = engine::current().host().console.bridge;
  Busy _busy;
};

const ScreenRegistration SETTINGS{
    Screen::Settings,
    {.make = [](const Route&, bool isOnTop) { return make<SettingsScreen>({.isOnTop = isOnTop}); },
     .name = [](const kelta::State&, const Route&) { return text("Shell.SettingsWord"); },
     .report =
         [](const kelta::State&, const Route&) {
           return analytics::Fields{{"WidgetName", "SettingsScreen"}};
         }}};

}  // namespace

}  // namespace shell
