#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct SwipeableDrawerProps {
  double startPosition = 0;  // from the container's top; it goes no lower
  double containerHeight = 0;
  Attributes attributes = {};  // its size
  vuxel::Children children = {};
  bool operator==(const SwipeableDrawerProps&) const = default;
};

// A panel at the lower edge of its container. It rises with a finger that scrolls it until all of its content can be
// seen or it is at the top; only from there on the content itself scrolls.
class SwipeableDrawer : public vuxel::Component<SwipeableDrawerProps> {
  void init() override { _top.set(props.startPosition); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  double highest() const;
  void rise(double way);
  void follow(Object& frame);

  const ObjectRef _frame = ObjectRef::slot();
  const vuxel::Binding<double> _top{0};
};

}  // namespace widgets
