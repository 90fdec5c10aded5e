#pragma once

#include "packages/vuxel/Element.h"
#include "shell/screens/Route.h"

namespace shell {

struct PaneProps {
  bool isSelected = false;  // its tab is open
  bool isSeen = false;      // and nothing covers the hub
  bool isFocused = false;   // the gamepad is in it
  bool operator==(const PaneProps&) const = default;
};

// What the hub shows below its tabs: 1720x787 points. Panes register themselves, each in its own source:
//
//   const PaneRegistration GAMES{HubTab::Games,
//                                {.make = [](const PaneProps& props) { return make<GamesPane>(props); },
//                                 .reportName = "GamesPane"}};
//
// A pane is there from the sign-in on. The hub lets it come in, and lends it the gamepad: it needs no section of its
// own unless its parts do. What it does not hear (B, the bumpers, up from its first line) leads back to the tabs.
struct PaneKind {
  vuxel::Element (*make)(const PaneProps& props) = nullptr;  // null: nobody has registered it
  const char* reportName = "";                               // its "WidgetName"
  vuxel::Element (*hint)() = nullptr;  // what a button does while its tab is open; in the title-safe part of the screen
  bool hidesTabs = false;              // while the gamepad is in it
};

class PaneRegistration {
 public:
  PaneRegistration(HubTab tab, const PaneKind& kind);
};

const PaneKind& paneOf(HubTab tab);

}  // namespace shell
