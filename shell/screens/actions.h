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
struct CloseScreensAbove {  // the newest of this kind; nothing without one
  static constexpr std::string_view type = "CloseScreensAbove";
  Screen screen = Screen::Hub;
};
struct ChangeWords {  // of an open screen: somebody searches for others
  static constexpr std::string_view type = "ChangeWords";
  int number = 0;
  std::string words;
};
struct SelectTab {  // of the hub
  static constexpr std::string_view type = "SelectTab";
  HubTab tab = HubTab::Home;
};

}  // namespace shell::actions
