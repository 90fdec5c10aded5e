#include "host/Programs.h"

#include <algorithm>
#include <ranges>
#include <string>

#include "base/Error.h"
#include "base/Text.h"
#include "host/GameLoading.h"
#include "host/MobileApp.h"
#include "host/authoring_tool/AuthoringTool.h"
#include "shell/Shell.h"

namespace host {

const std::vector<Program>& programs() {
  static const std::vector<Program> PROGRAMS = {
      {"app", "Kivora", "The mobile app", {320, 480}, startMobileApp},
      {"chat", "Kivora", "The same, for those who only want its chat", {320, 480}, startChat},
      {"console", "Kivora", "The console shell", {960, 540}, shell::start, true},
      {"loading", "Kivora", "Game loading screen", {320, 320}, startGameLoading},
      {"tools", "Kivora Localization Tools", "Localization tools for creators", {640, 480}, startAuthoringTool},
  };
  return PROGRAMS;
}

const Program& findProgram(std::string_view name) {
  if (name.empty()) return programs().front();
  const auto found = std::ranges::find(programs(), name, &Program::name);
  if (found != programs().end()) return *found;
  throw Failure("There is no program \"" + std::string(name) +
                "\", but: " + joined(std::views::transform(programs(), &Program::name), ", "));
}

}  // namespace host
