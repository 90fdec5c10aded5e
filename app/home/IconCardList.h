#pragma once

#include <optional>
#include <string>
#include <vector>

#include "packages/vuxel/Element.h"

namespace app {

struct IconCardListProps {
  double width = 0;
  std::optional<std::vector<std::string>> iconUrls = {};  // nothing: still on their way
  std::string emptyText = {};
  double padding = 10, textSize = 16;
  Attributes cardAttributes = {};  // their border, what lies behind the pictures
  Attributes attributes = {};
};

// Square pictures in a row, the last one peeking over its end.
vuxel::Element IconCardList(const IconCardListProps& props);

}  // namespace app
