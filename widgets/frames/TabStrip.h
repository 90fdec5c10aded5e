#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct TabStripProps {
  std::vector<std::string> labels = {};
  std::size_t selected = 0;
  Callback<void(std::size_t)> onSelected = {};
  double lineHeight = 2;       // of the one below the selected tab
  Attributes attributes = {};  // 30 high unless they say otherwise
  bool operator==(const TabStripProps&) const = default;
};

struct TabStripState {
  double width = 0;
  bool operator==(const TabStripState&) const = default;
};

// Tabs beside each other, all as wide as the others. Where a label needs more room each is as wide as its own, and the
// strip scrolls: a tab that is cut at its end says so, and one that is tapped comes into view as a whole.
class TabStrip : public vuxel::Component<TabStripProps, TabStripState> {
  vuxel::Element render() override;
  std::vector<double> widths() const;
  void didUpdate(const Props& previous, const TabStripState& before) override;
  void reveal(const Object& tab);

  const ObjectRef _strip = ObjectRef::slot();
  vello::Motor _way{0, [this](double position) { _strip->set(CanvasPosition = Vector2{position, 0}); }};
};

}  // namespace widgets
