#include "common/localization/LocalizationProvider.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/elements/ButtonHint.h"
#include "shell/elements/ShellButton.h"
#include "shell/look/Look.h"
#include "shell/panels/ask.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

struct HubProps {
  bool isOnTop = false;
  bool operator==(const HubProps&) const = default;
};

struct HubState {
  int tab = 0;
  bool isInPane = false;
  bool operator==(const HubState&) const = default;
};

constexpr std::array TABS = {"Shell.HomeWord", "Shell.AvatarWord", "Shell.GamesWord", "Shell.FriendsWord",
                             "Shell.CatalogWord"};

class Hub : public Component<HubProps, HubState> {
  const std::array<ObjectRef, 5> _tabs = {ObjectRef::slot(), ObjectRef::slot(), ObjectRef::slot(), ObjectRef::slot(),
                                          ObjectRef::slot()};

  void cycle(int way) {
    if (state.isInPane) return setState(&HubState::isInPane, false);
    setState([&](HubState& now) { now.tab = std::clamp(now.tab + way, 0, 4); });
  }
  Promise<Done> buy() {
    const auto button = co_await ask(
        service<kelta::Store>(),
        {.title = "Shell.ConfirmPurchaseTitle",
         .text = {"Shell.AreYouSureWithPricePhrase", {{"productName", "10,000 Tokka"}, {"cost", "$99.99"}}},
         .amount = "$99.99",
         .buttons = {"Shell.ConfirmWord", "Shell.CancelWord"},
         .picture = "kvrasset://textures/ui/Shell/Images/Tokka/TokkaSquare03.png",
         .pictureSize = {576, 642}});
    if (button == 0) dispatch(actions::OpenScreen{{.screen = Screen::Settings}});
    co_return Done{};
  }
  Element render() override {
    Children tabs;
    for (int i = 0; i < 5; ++i) {
      const bool isSelected = i == state.tab;
      tabs.push_back({TABS[i], TextButton({look(type::TITLE, isSelected ? colors::TEXT : colors::QUIET_TEXT),
                                           Text = text(TABS[i]), Size = {0, 72}, FitContent = Axis::X, selectable(),
                                           Ref = _tabs[i], GainedSelection = [this, i] { setState(&HubState::tab, i); },
                                           Activated = [this] { setState(&HubState::isInPane, true); }})});
    }
    Children tiles;
    for (int i = 0; i < 4; ++i) {
      tiles.push_back({"Tile" + std::to_string(i),
                       TextButton({look(type::CAPTION, colors::TEXT), Text = "Tile " + std::to_string(i), Size = 378,
                                   selectable(), BackgroundColor = colors::TILE, Activated = [this] { run(buy()); }})});
    }
    const Vector2 safe = TITLE_SAFE.size();
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonB, [this] { setState(&HubState::isInPane, false); }},
                  {KeyCode::ButtonL1, [this] { cycle(-1); }},
                  {KeyCode::ButtonR1, [this] { cycle(1); }}},
         .children = {
             {"Safe",
              Frame({Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y}, Size = {safe.x, safe.y}},
                    {{"Dock", make<gamepad::Section>({.isFocused = !state.isInPane,
                                                      .onLeave =
                                                          [this](Direction way) {
                                                            if (way == Direction::Down)
                                                              setState(&HubState::isInPane, true);
                                                          },
                                                      .start = _tabs[state.tab],
                                                      .forgets = true,
                                                      .attributes = {Layout = Arrange::List, FillDirection = Axis::X,
                                                                     Gap = 50, Position = {0, 112}, Size = {WHOLE, 72}},
                                                      .children = tabs})},
                     {"Pane", make<gamepad::Section>(
                                  {.isFocused = state.isInPane,
                                   .onLeave =
                                       [this](Direction way) {
                                         if (way == Direction::Up) setState(&HubState::isInPane, false);
                                       },
                                   .attributes = {Layout = Arrange::List, FillDirection = Axis::X, Gap = 28,
                                                  Position = {0, 270}, Size = {WHOLE, 378}},
                                   .children = tiles})}})},
             {"Hint",
              make<ButtonHint>({.text = text("Shell.SettingsWord"),
                                .onPress = [this] { dispatch(actions::OpenScreen{{.screen = Screen::Settings}}); },
                                .attributes = {At = {WHOLE - 100, WHOLE - 40}}})}}});
  }
};

const ScreenRegistration HUB{Screen::Hub,
                             {.make = [](const Route&, bool isOnTop) { return make<Hub>({.isOnTop = isOnTop}); },
                              .name = [](const kelta::State&, const Route&) { return text("Shell.HomeWord"); },
                              .report =
                                  [](const kelta::State&, const Route&) {
                                    return analytics::Fields{{"WidgetName", "AppHub"}};
                                  }}};

}  // namespace

}  // namespace shell
