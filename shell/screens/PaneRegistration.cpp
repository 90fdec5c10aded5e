#include "shell/screens/PaneRegistration.h"

#include <map>

namespace shell {

namespace {

std::map<HubTab, PaneKind>& panes() {
  static std::map<HubTab, PaneKind> all;  // complete once the program is loaded
  return all;
}

}  // namespace

PaneRegistration::PaneRegistration(HubTab tab, const PaneKind& kind) { panes()[tab] = kind; }

const PaneKind& paneOf(HubTab tab) {
  static const PaneKind NONE;
  const auto found = panes().find(tab);
  return found == panes().end() ? NONE : found->second;
}

}  // namespace shell
