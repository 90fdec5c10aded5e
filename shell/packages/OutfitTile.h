#pragma once

#include "packages/vuxel/Component.h"
#include "shell/packages/Outfits.h"

namespace shell {

struct OutfitTileProps {
  SavedOutfit outfit = {};
  bool isWorn = false, isBusy = false;  // from the store
  bool operator==(const OutfitTileProps&) const = default;
};

// An outfit of one's own, to put on.
class OutfitTile : public vuxel::Component<OutfitTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace shell
