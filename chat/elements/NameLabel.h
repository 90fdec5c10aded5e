#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace chat {

struct NameLabelProps {
  std::string name = {}, alias = {};  // what the local user calls them stands behind the name, more quietly
  double gap = 3;                     // between the two
  bool isBold = false;
  Attributes attributes = {};
};

// Whom a row of a list is about. A name that is too long gets smaller. While rendering.
vuxel::Element NameLabel(const NameLabelProps& props);

}  // namespace chat
