#include "shell/screens/ScreenRegistration.h"

#include <map>

namespace shell {

namespace {

std::map<Screen, ScreenKind>& registered() {
  static std::map<Screen, ScreenKind> all;  // complete once the program is loaded
  return all;
}

}  // namespace

ScreenRegistration::ScreenRegistration(Screen screen, const ScreenKind& kind) { registered()[screen] = kind; }

const ScreenKind& kindOf(Screen screen) {
  static const ScreenKind NONE;
  const auto found = registered().find(screen);
  return found == registered().end() ? NONE : found->second;
}

bool isRegistered(Screen screen) { return registered().contains(screen); }

Level levelOf(const Route& route) {
  const auto level = kindOf(route.screen).level;
  return level ? level(route) : Level::Screen;
}

}  // namespace shell
