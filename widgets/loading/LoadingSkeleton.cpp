#include "widgets/loading/LoadingSkeleton.h"

#include "widgets/pictures/Shimmer.h"

namespace widgets {

using namespace vuxel;

Element LoadingSkeleton(const std::vector<Length2>& panels, const Attributes& attributes) {
  Children children;
  for (const Length2& size : panels) {
    children.push_back({std::to_string(children.size() + 1), ShimmerPanel({Size = size})});
  }
  return Column(attributes, std::move(children));
}

}  // namespace widgets
