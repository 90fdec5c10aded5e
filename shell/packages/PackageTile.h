#pragma once

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"
#include "shell/packages/Package.h"

namespace shell {

struct PackageTileProps {
  Shared<Package> package = {};
  bool isOwned = false, isWorn = false;
  Callback<void(AssetId)> onPress = {};
  Attributes attributes = {};
  bool operator==(const PackageTileProps&) const = default;
};

struct PackageTileState {
  bool isLit = false;
  bool operator==(const PackageTileState&) const = default;
};

// What somebody does not own is a dark shape with its price, until the gamepad rests on it.
class PackageTile : public vuxel::Component<PackageTileProps, PackageTileState> {
  vuxel::Element render() override;
  Promise<Done> follow(bool isSelected);

  Newest _selections;
  vello::Animated _light{motions::LIST};
};

}  // namespace shell
