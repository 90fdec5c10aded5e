#pragma once

#include <string>

#include "common/catalog/ItemId.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct HeldThing {
  ItemId item = {};
  Rect place = {};  // of what was held, on the screen
  bool operator==(const HeldThing&) const = default;
};

struct ThingMenuProps {
  HeldThing held = {};
  bool isWorn = false;
  Callback<void()> onToggle = {}, onClose = {};
  std::string name = {};  // from the store
  bool operator==(const ThingMenuProps&) const = default;
};

// What can be done with a thing that the user owns. A choice closes it.
class ThingMenu : public vuxel::Component<ThingMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace avatar
