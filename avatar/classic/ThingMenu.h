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
  // From the store.
  std::string name = {};
  bool isLost = false;
  bool operator==(const ThingMenuProps&) const = default;
};

// What can be done with a thing that the user owns. A choice closes it, and so does the loss of the thing.
class ThingMenu : public vuxel::Component<ThingMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { closeIfLost(); }
  void didUpdate(const Props& /*previous*/, const vuxel::NoState&) override { closeIfLost(); }
  vuxel::Element render() override;
  void closeIfLost() const;

  bool _isChosen = false;  // a second tap in the same moment is none
};

}  // namespace avatar
