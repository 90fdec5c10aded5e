#include "shell/screens/slices.h"

#include <algorithm>

#include "packages/kelta/handlers.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {
namespace {

int nextNumber() {  // never one again, also after a sign-out
  static thread_local int last = 0;
  return ++last;
}

OpenScreens open(OpenScreens screens, const actions::OpenScreen& action) {
  if (!isRegistered(action.route.screen)) return screens;  // nobody would find back from it
  const Level level = levelOf(action.route);
  const auto place =
      std::ranges::find_if(screens, [&](const OpenScreen& lower) { return levelOf(*lower.route) <= level; });
  const int number = action.route.screen == Screen::Start ? 0 : nextNumber();
  screens.insert(place, {number, share(action.route)});
  return screens;
}

OpenScreens close(OpenScreens screens, const actions::CloseScreen& action) {
  std::erase_if(screens, [&](const OpenScreen& one) { return one.number == action.number; });
  return screens;
}

OpenScreens closeAbove(OpenScreens screens, const actions::CloseScreensAbove& action) {
  const auto found =
      std::ranges::find_if(screens, [&](const OpenScreen& one) { return one.route->screen == action.screen; });
  if (found == screens.end()) return screens;
  const auto isToBeRead = [](const OpenScreen& one) { return levelOf(*one.route) >= Level::Message; };
  screens.erase(std::find_if_not(screens.begin(), found, isToBeRead), found);
  return screens;
}

OpenScreens change(OpenScreens screens, const actions::ChangeRoute& action) {
  const auto found = std::ranges::find(screens, action.number, &OpenScreen::number);
  if (found != screens.end()) found->route = share(action.route);
  return screens;
}

}  // namespace

const kelta::Slice<OpenScreens> slices::Screens{"ScreenList", {}, open, close, closeAbove, change};
const kelta::Slice<HubTab> slices::HubTab{"HubTab", shell::HubTab::Home, kelta::put(&actions::SelectTab::tab)};

bool isOpen(const kelta::State& state, Screen screen) {
  return std::ranges::any_of(state[slices::Screens],
                             [screen](const OpenScreen& open) { return open.route->screen == screen; });
}

}  // namespace shell
