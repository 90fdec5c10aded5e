#pragma once

#include "packages/vuxel/Tree.h"

class Engine;
namespace site {
class StandInConsole;
}

namespace host {

// The windows that a console itself lays over a program: accounts, the keyboard, the store, a running game. They are
// answered by gamepad; the keyboard is the desk's own.
class ConsoleWindows {
 public:
  ConsoleWindows(Engine& engine, site::StandInConsole& console);

 private:
  vuxel::Tree _tree;
};

}  // namespace host
