#pragma once

#include "packages/vuxel/Component.h"

namespace avatar {

struct FadingRowProps {
  vuxel::Element content = {};  // with a width of its own, as high as the row
  double height = 40;
  Color ground = {};
  double fade = 50;            // how wide an edge fades
  double left = 0, width = 0;  // of what must be seen, each time that it changes
  bool operator==(const FadingRowProps&) const = default;
};

struct FadingRowState {
  bool hasMoreBefore = false, hasMoreAfter = false;
  bool operator==(const FadingRowState&) const = default;
};

// Scrolls sideways. An edge fades where the row goes on.
class FadingRow : public vuxel::Component<FadingRowProps, FadingRowState> {
  void didUpdate(const Props& previous, const FadingRowState&) override;
  vuxel::Element render() override;
  void look(const Object& row);
  void reveal(double seconds);

  const ObjectRef _row = ObjectRef::slot();
};

}  // namespace avatar
