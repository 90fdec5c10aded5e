#include "shell/screens/ScreenRegistration.h"

#include <map>

namespace shell {

namespace {

std::map<Screen, ScreenKind>& screens() {
  static std::map<Screen, ScreenKind> all;  // complete once the program is loaded
  return all;
}

}  // namespace

ScreenRegistration::ScreenRegistration(Screen screen, const ScreenKind& kind) { screens()[screen] = kind; }

const ScreenKind& kindOf(Screen screen) {
  static const ScreenKind NONE;
  const auto found = screens().find(screen);
  return found == screens().end() ? NONE : found->second;
}

bool isRegistered(Screen screen) { return screens().contains(screen); }

Level levelOf(const Route& route) {
  const auto level = kindOf(route.screen).level;
  return level ? level(route) : Level::Screen;
}

}  // namespace shell
