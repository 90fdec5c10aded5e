#pragma once

#include <optional>

#include "common/navigation/Page.h"
#include "packages/vuxel/Element.h"

namespace app {

// How the router shows a page at the moment.
struct NavigationProps {
  bool isVisible = false;
  std::optional<int> displayOrder = 0;  // of its layer; none: it stands in the newer navigator's
  bool operator==(const NavigationProps&) const = default;
};

// The app's pages register themselves, so the frame knows none of them. In the source of a page:
//
//   const PageEntry GAMES_LIST(AppPage::GamesList, [](const PageInfo& page) {
//     return make<GamesList>({.sortName = page.detail});
//   });
//
// `nothing` shows no page. Its `extraProps` may be absent, whatever the page needs: links open pages without them.
class PageEntry {
 public:
  using Make = vuxel::Element (*)(const PageInfo& page);
  using MakeWithLayer = vuxel::Element (*)(const PageInfo& page, const NavigationProps& navigation);

  PageEntry(AppPage page, Make make);  // in a layer of its own
  // Brings its layers itself, or has none: a screen of the host. Where it gives `nothing`, the other entry counts.
  PageEntry(AppPage page, MakeWithLayer make);
};

// A page that is not built yet shows its name and a way back.
vuxel::Element makePage(const PageInfo& page, const NavigationProps& navigation);

}  // namespace app
