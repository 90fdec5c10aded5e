#pragma once

#include <optional>
#include <vector>

#include "avatar/classic/ThingMenu.h"
#include "common/Ids.h"

namespace avatar {

struct HatsColumnProps {
  bool isTurned = false;           // the device
  std::vector<AssetId> hats = {};  // from the store
  bool operator==(const HatsColumnProps&) const = default;
};

struct HatsColumnState {
  double height = 0;  // that it may take
  std::optional<HeldThing> menu = {};
  bool operator==(const HatsColumnState&) const = default;
};

// The places for hats, and those that are worn, as large as there is room: a tap takes one off. They stand side by side
// where it is low.
class HatsColumn : public vuxel::Component<HatsColumnProps, HatsColumnState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderSlot(std::size_t index, double side);
  void takeOff(const AssetId& hat) const;
};

}  // namespace avatar
