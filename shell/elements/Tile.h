#pragma once

#include <string>

#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"

namespace shell {

struct TileProps {
  std::string caption = {};  // rises while the gamepad is on it
  Color color = colors::TILE;
  Callback<void()> onPress = {};
  Callback<void(bool isSelected)> onSelect = {};
  Attributes attributes = {};     // of the button
  vuxel::Children children = {};  // what it shows
  bool operator==(const TileProps&) const = default;
};

struct TileState {
  bool isSelected = false;
  bool operator==(const TileState&) const = default;
};

// A picture that can be selected and pressed. It fills what it stands in.
class Tile : public vuxel::Component<TileProps, TileState> {
  vuxel::Element render() override;
  void select(bool isSelected);
};

}  // namespace shell
