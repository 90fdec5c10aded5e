#include "shell/screens/ScreenStack.h"

#include <algorithm>

#include "common/localization/Localization.h"
#include "shell/look/Look.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/reports.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

// A screen hides only the next below. What lies farther down is left to that one.
bool isHidden(const OpenScreens& screens, std::size_t place) {
  return place > 0 && kindOf(screens[place - 1].route->screen).hidesBelow;
}

bool isPanel(const OpenScreen& open) { return levelOf(*open.route) != Level::Screen; }

bool isSeen(const OpenScreens& screens, std::size_t place) {  // a panel only on top
  return place == 0 || (!isHidden(screens, place) && !isPanel(screens[place]));
}

}  // namespace

void ScreenStack::mapState(const kelta::State& store, Props& props) {
  props.screens = store[slices::Screens];
  std::erase_if(props.screens, [](const OpenScreen& open) { return !kindOf(open.route->screen).make; });
}

Element ScreenStack::render() {
  Children shown;
  for (std::size_t place = props.screens.size(); place-- > 0;) {
    const OpenScreen& open = props.screens[place];
    const ScreenKind& kind = kindOf(open.route->screen);
    const ScreenPlace here{open.number, isSeen(props.screens, place)};
    shown.push_back({std::string(toText(open.route->screen)) + std::to_string(open.number),
                     Frame({Size = WHOLE, Visible = here.isSeen},
                           {{"Screen", Provide(here, {{"Content", kind.make(*open.route, place == 0)}})}})});
  }
  // One shade for all panels, so that it stays dark while one follows the other.
  const auto panels = std::ranges::count_if(props.screens, [](const OpenScreen& open) { return isPanel(open); });
  const auto clearness = [](double way) { return 1 - way; };
  shown.insert(shown.end() - panels,
               {"Shade", Frame({wholeScreen(), BackgroundColor = colors::SHADE, Active = panels > 0,
                                BackgroundTransparency = _shade.to(panels > 0 ? 1 : 0).map(clearness)})});
  return Frame({Size = WHOLE}, std::move(shown));
}

void ScreenStack::reportChange(const OpenScreens& before) {
  if (std::ranges::equal(before, props.screens, {}, &OpenScreen::number, &OpenScreen::number)) return;
  for (const OpenScreen& gone : before) {
    if (std::ranges::find(props.screens, gone.number, &OpenScreen::number) == props.screens.end())
      report(*gone.route, "Close");
  }
  if (!props.screens.empty()) {
    const OpenScreen& top = props.screens.front();
    const bool isNew = std::ranges::find(before, top.number, &OpenScreen::number) == before.end();
    if (std::ranges::find(_shown, top.number) == _shown.end()) report(*top.route, "Show", isNew);
    report(*top.route, "Focus");
  }
  _shown.clear();
  for (std::size_t place = 0; place < props.screens.size(); ++place) {
    if (!isHidden(props.screens, place)) _shown.push_back(props.screens[place].number);
  }
}

void ScreenStack::report(const Route& route, const std::string& status, bool isNew) const {
  const ScreenKind& kind = kindOf(route.screen);
  if (!kind.report) return;
  analytics::Fields fields = kind.report(service<kelta::Store>().state(), route);
  if (isNew && kind.newName) fields["WidgetName"] = kind.newName;
  const auto title = fields.find("Title");  // a panel's is a key
  if (title != fields.end() && title->second.starts_with("Shell."))
    title->second = service<Localization>().Format(title->second);
  reportWidget(service<Analytics>(), std::move(fields), status);
}

}  // namespace shell
