#include "shell/screens/PaneRegistration.h"

#include <map>

namespace shell {

namespace {

std::map<HubTab, PaneKind>& registered() {
  static std::map<HubTab, PaneKind> all;  // complete once the program is loaded
  return all;
}

}  // namespace

PaneRegistration::PaneRegistration(HubTab tab, const PaneKind& kind) { registered()[tab] = kind; }

const PaneKind& paneOf(HubTab tab) {
  static const PaneKind NONE;
  const auto found = registered().find(tab);
  return found == registered().end() ? NONE : found->second;
}

}  // namespace shell
