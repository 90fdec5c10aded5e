#include "packages/vuxel/Element.h"

#include "base/Pooled.h"

namespace vuxel {

Element ObjectKind::operator()(Attributes attributes, Children children) const {
  return Element(std::allocate_shared<const ObjectDescription>(PoolAllocator<ObjectDescription>(), kind,
                                                               std::move(attributes), std::move(children)));
}

const Attributes& bare() {
  static const Attributes BARE = {BackgroundTransparency = 1.0, BorderSizePixel = 0};
  return BARE;
}

Element Fragment(Children children) {
  return Element(std::make_shared<const Description>(Description::Type::Fragment, 0, std::move(children)));
}

Element Portal(ObjectRef parent, Children children) {
  return Element(std::make_shared<const PortalDescription>(std::move(parent), std::move(children)));
}

}  // namespace vuxel
