#pragma once

#include <string_view>

#include "common/SharedNames.h"
#include "shell/screens/Route.h"

SHARED_NAMES(shell)

namespace shell::actions {

struct OpenScreen {
  static constexpr std::string_view type = "InsertScreen";
  Route route;
};
struct CloseScreen {  // of a number: wherever it lies
  static constexpr std::string_view type = "RemoveScreen";
  int number = 0;
};
struct CloseScreensAbove {  // the newest of this kind; messages stay. Nothing without one
  static constexpr std::string_view type = "CloseScreensAbove";
  Screen screen = Screen::Hub;
};
struct ChangeRoute {  // of an open screen: it shows something else by now
  static constexpr std::string_view type = "ChangeRoute";
  int number = 0;
  Route route;
};
struct SelectTab {  // of the hub
  static constexpr std::string_view type = "SelectTab";
  HubTab tab = HubTab::Home;
};

}  // namespace shell::actions
