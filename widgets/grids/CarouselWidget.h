#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct CarouselWidgetProps {
  std::string title = {};
  Callback<void()> onSeeAll = {};  // the title was tapped
  vuxel::Element row = {};
  double margin = 0;  // of the page; the row brings its own
  bool operator==(const CarouselWidgetProps&) const = default;
};

// A row under its title, whose arrow says that there is more to see.
class CarouselWidget : public vuxel::Component<CarouselWidgetProps> {
  vuxel::Element render() override;
  const vuxel::Binding<double> _width{0};
};

}  // namespace widgets
