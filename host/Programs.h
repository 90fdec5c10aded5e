#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/Values.h"

class Engine;

namespace host {

struct Program {
  std::string_view name;                                // as the command line has it
  std::string_view title;                               // over its window
  std::string_view summary;                             // in the list of programs
  Vector2 smallest;                                     // a window that its pages fit in
  std::function<std::shared_ptr<void>(Engine&)> start;  // what it gives keeps the program running
  bool isForConsole = false;                            // it runs on a television, with a gamepad
};

// The first one starts when none is named.
const std::vector<Program>& programs();
const Program& findProgram(std::string_view name);  // throws a Failure that names those that there are

}  // namespace host
