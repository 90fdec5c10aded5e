#pragma once

#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct MenuListProps {
  vuxel::Children rows = {};
  double rowHeight = 0;  // about: a phone shows five and a half of them
  double maxHeight = 10000;
  // From the store.
  FormFactor formFactor = FormFactor::UNKNOWN;
  double screenHeight = 0;
  bool operator==(const MenuListProps&) const = default;
};

// The rows of a menu, as high as they are. Where that is too much for the screen they scroll.
class MenuList : public vuxel::Component<MenuListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
