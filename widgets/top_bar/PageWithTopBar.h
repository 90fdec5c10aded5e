#pragma once

#include "packages/vuxel/Component.h"

namespace widgets {

struct PageWithTopBarProps {
  bool showSearch = true;
  vuxel::Children children = {};  // in the room below the bar
  double topBarHeight = 0;        // from the store
  bool operator==(const PageWithTopBarProps&) const = default;
};

// A whole page with the app's bar on top: the currency, the notifications and the search.
class PageWithTopBar : public vuxel::Component<PageWithTopBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
