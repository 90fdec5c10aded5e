#include "shell/screens/ScreenStack.h"

#include <algorithm>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "shell/look/Look.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/slices.h"
#include "shell/screens/widgetReports.h"

namespace shell {

using namespace vuxel;

namespace {

struct SlideProps {
  bool isSeen = true;
  Element content = {};
  bool operator==(const SlideProps&) const = default;
};

// A screen comes from the right each time that it is shown.
class Slide : public Component<SlideProps> {
  void didMount() override { come(); }
  void didUpdate(const Props& previous, const NoState&) override {
    if (props.isSeen && !previous.isSeen) come();
  }
  Element render() override {
    return Frame({Size = WHOLE, Visible = props.isSeen, Transparency = _way.map([](double way) { return 1 - way; }),
                  Position = _way.map([](double way) { return Length2(0.15 * (1 - way) * WHOLE, 0); })},
                 {{"Content", props.content}});
  }
  void come() {
    _motor.reset(0);
    _way.set(0);
    _motor.setGoal(1, motions::SCREEN);
  }

  Binding<double> _way{0};
  vello::Motor _motor{0, [this](double way) { _way.set(way); }};
};

bool isHidden(const OpenScreens& screens, std::size_t place) {
  if (place == 0) return false;
  const bool isPanel = levelOf(*screens[place].route) != Level::Screen;
  return isPanel || kindOf(screens[place - 1].route->screen).hidesBelow;
}

}  // namespace

void ScreenStack::mapState(const kelta::State& store, Props& props) { props.screens = store[slices::Screens]; }

Element ScreenStack::render() {
  Children shown;
  for (std::size_t place = props.screens.size(); place-- > 0;) {
    const OpenScreen& open = props.screens[place];
    const ScreenKind& kind = kindOf(open.route->screen);
    if (!kind.make) continue;
    const bool isSeen = !isHidden(props.screens, place);
    const Element screen = Provide(open, {{"Screen", kind.make(*open.route, place == 0)}});
    const std::string key = std::string(toText(open.route->screen)) + std::to_string(open.number);
    shown.push_back({key, levelOf(*open.route) == Level::Screen
                              ? make<Slide>({.isSeen = isSeen, .content = screen})
                              : Frame({Size = WHOLE, Visible = isSeen}, {{"Content", screen}})});
  }
  return Frame({Size = WHOLE}, std::move(shown));
}

void ScreenStack::reportChange(const OpenScreens& before) {
  if (before == props.screens) return;
  const kelta::State store = service<kelta::Store>().state();
  for (const OpenScreen& gone : before) {
    if (std::ranges::find(props.screens, gone.number, &OpenScreen::number) == props.screens.end())
      reportWidget(context<Analytics*>(), store, *gone.route, "Close");
  }
  std::vector<int> seen;
  for (std::size_t place = 0; place < props.screens.size(); ++place) {
    if (!isHidden(props.screens, place)) seen.push_back(props.screens[place].number);
  }
  if (!props.screens.empty()) {
    const OpenScreen& top = props.screens.front();
    if (std::ranges::find(_seen, top.number) == _seen.end())
      reportWidget(context<Analytics*>(), store, *top.route, "Show");
    reportWidget(context<Analytics*>(), store, *top.route, "Focus");
  }
  _seen = std::move(seen);
}

}  // namespace shell
