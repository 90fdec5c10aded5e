#include "packages/vuxel/Element.h"

namespace vuxel {

Element ObjectKind::operator()(Attributes attributes, Children children) const {
  return Element(new ObjectDescription(kind, std::move(attributes), std::move(children)));
}

Element Row(const Attributes& attributes, Children children) {
  const Axis fitted = attributes.find(AttributeId::Size) ? Axis::None : Axis::XY;
  return Frame({Layout = Arrange::List, FillDirection = Axis::X, FitContent = fitted, attributes}, std::move(children));
}

Element Column(const Attributes& attributes, Children children) {
  if (attributes.find(AttributeId::Size)) return Frame({Layout = Arrange::List, attributes}, std::move(children));
  return Frame({Layout = Arrange::List, Size = {WHOLE, 0}, FitContent = Axis::Y, attributes}, std::move(children));
}

Element Fragment(Children children) {
  return Element(new Description(Description::Type::Fragment, 0, std::move(children)));
}

Element Portal(ObjectRef parent, Children children) {
  return Element(new PortalDescription(std::move(parent), std::move(children)));
}

}  // namespace vuxel
