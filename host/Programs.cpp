#include "host/Programs.h"

#include <string>

#include "base/Error.h"
#include "friends/FriendsProgram.h"
#include "host/GameLoading.h"
#include "host/authoring_tool/AuthoringTool.h"

namespace host {

const std::vector<Program>& programs() {
  static const std::vector<Program> PROGRAMS = {
      {"loading", "Game loading screen", startGameLoading},
      {"friends", "Friends and what they play", friends::start},
      {"tools", "Localization tools for creators", startAuthoringTool},
  };
  return PROGRAMS;
}

const Program& findProgram(std::string_view name) {
  std::string names;
  for (const Program& program : programs()) {
    if (name.empty() || program.name == name) return program;
    names.append(names.empty() ? "" : ", ").append(program.name);
  }
  throw Failure("There is no program \"" + std::string(name) + "\", but: " + names);
}

}  // namespace host
