#pragma once

#include "packages/vuxel/Component.h"

namespace avatar {

struct FadingRowProps {
  vuxel::Element content = {};  // with a width of its own, as high as the row
  double height = 40;
  Color ground = {};
  bool operator==(const FadingRowProps&) const = default;
};

struct FadingRowState {
  bool hasMoreBefore = false, hasMoreAfter = false;
  bool operator==(const FadingRowState&) const = default;
};

// Scrolls sideways. An edge fades where the row goes on.
class FadingRow : public vuxel::Component<FadingRowProps, FadingRowState> {
  vuxel::Element render() override;
  void look(const Object& row);
};

}  // namespace avatar
