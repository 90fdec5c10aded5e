#pragma once

#include "packages/vuxel/Component.h"

namespace widgets {

struct PageWithTopBarProps {
  bool showSearch = true;
  bool isPlain = false;           // nothing but its name and the way back
  vuxel::Children children = {};  // in the room below the bar
  double topBarHeight = 0;        // from the store
  bool operator==(const PageWithTopBarProps&) const = default;
};

// A whole page with the app's bar on top: its name, the currency, the notifications and the search.
class PageWithTopBar : public vuxel::Component<PageWithTopBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
