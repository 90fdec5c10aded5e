#pragma once

#include <string>
#include <vector>

#include "base/Arguments.h"
#include "common/navigation/AppPage.h"
#include "packages/immo/List.h"

// One visit of a page. Its name and its detail say which page it is: two visits that share both share one mounted page,
// but for pages that lie over others.
struct PageInfo {
  AppPage name = AppPage::None;
  std::string detail = {};            // what it shows: an id, an address, a sort's name
  Shared<Arguments> extraProps = {};  // only the page itself reads them
  bool nativeWrapper = false;         // this visit stands for a screen of the host, whatever the page's properties
  bool operator==(const PageInfo&) const = default;

  std::string key() const { return std::string(toText(name)) + (detail.empty() ? "" : ":" + detail); }
};

// From the root page, whose tab is selected, to the page on top. The same pointer means that the route has not changed.
using Route = Shared<std::vector<PageInfo>>;
inline Route makeRoute(std::vector<PageInfo> pages) { return share(std::move(pages)); }

// What the user has visited and can go back to; never empty. The last route is the current one.
using RouteHistory = immo::List<Route>;
