#pragma once

#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct AnchoredMenuProps {
  vuxel::Element content = {};
  Rect anchor = {};                             // what was tapped, on the screen
  Callback<void()> onCancel = {};               // the menu shall go: its owner takes it away
  bool enableCancelButton = true;               // of the sheet
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const AnchoredMenuProps&) const = default;
};

// A menu in the shape that suits the screen: a box beside what was tapped on a wide one, else a sheet from below.
class AnchoredMenu : public vuxel::Component<AnchoredMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

Rect anchorAt(const Object& tapped);  // where it is on the screen

}  // namespace widgets
