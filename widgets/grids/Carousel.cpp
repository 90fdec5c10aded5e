#include "widgets/grids/Carousel.h"

namespace widgets {

using namespace vuxel;

Element Carousel(double gap, Children items, const Attributes& attributes) {
  return ScrollingFrame(
      {Size = {WHOLE, 0}, FitContent = Axis::Y, FitCanvas = Axis::XY, ScrollAxis = Axis::X, ScrollBarThickness = 0,
       Layout = Arrange::List, FillDirection = Axis::X, Gap = gap, attributes},
      std::move(items));
}

}  // namespace widgets
