#include "common/localization/LocalizationProvider.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/elements/Arriving.h"
#include "shell/hub/TabDock.h"
#include "shell/look/Look.h"
#include "shell/screens/PaneRegistration.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/reports.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

struct HubProps {
  bool isOnTop = false;
  HubTab tab = HubTab::Home;  // from the store
  bool operator==(const HubProps&) const = default;
};

struct HubState {
  bool isInPane = true;  // else the gamepad is on the tabs
  bool operator==(const HubState&) const = default;
};

analytics::Fields reportOf(HubTab tab) { return {{"WidgetName", paneOf(tab).reportName}}; }

// Where somebody lives who is signed in: the tabs, and the pane of the open one.
class Hub : public Component<HubProps, HubState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.tab = store[slices::HubTab]; }

 private:
  void didMount() override { reportTab(); }
  void didUpdate(const Props& previous, const HubState&) override {
    const bool hasOtherTab = props.tab != previous.tab;
    if (hasOtherTab) reportTab();
    if (props.isOnTop && !previous.isOnTop) {
      setState(&HubState::isInPane, true);
    } else if (hasOtherTab) {
      setState(&HubState::isInPane, false);
    }
  }
  void reportTab() const { reportWidget(service<Analytics>(), reportOf(props.tab), "Select"); }

  bool isInPane() const { return state.isInPane && paneOf(props.tab).make; }
  void setInPane(bool isInPane) { setState(&HubState::isInPane, isInPane); }
  void goSideways(int way) {
    if (isInPane()) return setInPane(false);
    const int next = static_cast<int>(props.tab) + way;
    if (next >= 0 && next < static_cast<int>(NAMES<HubTab>.size())) select(static_cast<HubTab>(next));
  }
  void select(HubTab tab) const {
    if (tab != props.tab) dispatch(actions::SelectTab{tab});  // it shows the latest of everything
  }

  Element pane(HubTab tab) {
    const PaneKind& kind = paneOf(tab);
    if (!kind.make) return nothing;
    const bool isSelected = tab == props.tab;
    const PaneProps given = {.isSelected = isSelected,
                             .isSeen = isSelected && context<ScreenPlace>().isSeen,
                             .isFocused = isSelected && props.isOnTop && isInPane()};
    return make<gamepad::Section>(
        {.isFocused = given.isFocused,
         .leads = {{Direction::Up, [this] { setInPane(false); }}},
         .children = {
             {"Arriving", make<Arriving>({.isSeen = given.isSeen, .children = {{"Pane", kind.make(given)}}})}}});
  }

  Element render() override {
    const Vector2 safe = TITLE_SAFE.size();
    constexpr double PANE_TOP = 214;
    const auto hint = paneOf(props.tab).hint;
    Children panes;
    for (int i = 0; i < static_cast<int>(NAMES<HubTab>.size()); ++i) {
      const auto tab = static_cast<HubTab>(i);
      panes.push_back({std::string(toText(tab)), pane(tab)});
    }
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonB, [this] { setInPane(false); }},
                  {KeyCode::ButtonL1, [this] { goSideways(-1); }},
                  {KeyCode::ButtonR1, [this] { goSideways(1); }}},
         .children = {
             {"Shade", Frame({Position = {-BEYOND.x, -BEYOND.y}, Size = {WHOLE + 2 * BEYOND.x, 360 + BEYOND.y},
                              BackgroundColor = Color(colors::SHADE, 0), BackgroundFade = Fade{0.45, 1}})},
             {"Safe",
              Frame({Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y}, Size = {safe.x, safe.y}},
                    {{"Logo", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/KivoraIcon24.png",
                                          Position = {0, 8}, Size = 48})},
                     {"Panes", Frame({Position = {0, PANE_TOP}, Size = {WHOLE, WHOLE - PANE_TOP}}, std::move(panes))},
                     {"Dock", make<TabDock>({.tab = props.tab,
                                             .isFocused = !isInPane(),
                                             .isShown = !isInPane() || !paneOf(props.tab).hidesTabs,
                                             .onSelect = [this](HubTab tab) { select(tab); },
                                             .onEnter = [this] { setInPane(true); }})},
                     {"Hint", props.isOnTop && hint ? hint() : nothing}})}}});
  }
};

const ScreenRegistration HUB{
    Screen::Hub,
    {.make = [](const Route&, bool isOnTop) { return make<Hub>({.isOnTop = isOnTop}); },
     .name = [](const kelta::State& store, const Route&) { return nameOf(store[slices::HubTab]); },
     .report = [](const kelta::State& store, const Route&) { return reportOf(store[slices::HubTab]); },
     .newName = "AppHub"}};

}  // namespace

}  // namespace shell
