#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Component.h"

namespace app {

struct PagingLabelsScrollViewProps {
  std::vector<std::string> labelsTextArray = {};
  double width = 0, contentHeight = 0;  // with the dots
  Attributes attributes = {};
  bool operator==(const PagingLabelsScrollViewProps&) const = default;
};

struct PagingLabelsScrollViewState {
  std::size_t current = 0;
  bool operator==(const PagingLabelsScrollViewState&) const = default;
};

// Texts to leaf through, with a dot for each below them.
class PagingLabelsScrollView : public vuxel::Component<PagingLabelsScrollViewProps, PagingLabelsScrollViewState> {
  vuxel::Element render() override;
};

}  // namespace app
