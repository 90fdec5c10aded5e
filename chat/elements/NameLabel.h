#pragma once

#include <string>

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct NameLabelProps {
  std::string name = {}, alias = {};  // what the local user calls them stands behind the name, more quietly
  double gap = 3;                     // between the two
  bool isBold = false;
  Attributes attributes = {};
  bool operator==(const NameLabelProps&) const = default;
};

// Whom a row of a list is about. A name that is too long gets smaller; an alias is cut, or left out where nothing of it
// could be read.
class NameLabel : public vuxel::Component<NameLabelProps> {
  vuxel::Element render() override;
  vuxel::Element renderAlias(const Attributes& nameLook) const;

  const vuxel::Binding<double> _width{0};  // of both
};

}  // namespace chat
