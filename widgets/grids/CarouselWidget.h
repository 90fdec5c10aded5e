#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct CarouselWidgetProps {
  std::string title = {};
  Callback<void()> onSeeAll = {};  // the title was tapped
  vuxel::Element row = {};
  double margin = 0;       // of the page; the row brings its own
  double screenWidth = 0;  // from the store
  bool operator==(const CarouselWidgetProps&) const = default;
};

// A row under its title, whose arrow says that there is more to see.
class CarouselWidget : public vuxel::Component<CarouselWidgetProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
