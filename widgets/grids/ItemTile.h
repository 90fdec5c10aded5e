#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Component.h"

namespace widgets {

enum class TileRestriction { None, Limited, LimitedUnique };

struct TileStatus {
  std::string text = {};
  bool isUrgent = false;  // stands out more
  bool operator==(const TileStatus&) const = default;
};

struct ItemTileProps {
  std::string thumbnail = {};
  std::optional<std::string> name = {};  // nothing: still on its way
  int titleTextLineCount = 2;            // 0: only the picture
  vuxel::Element footer = {};            // in the height that remains
  std::optional<TileStatus> status = {};
  TileRestriction restriction = TileRestriction::None;
  bool isBundle = false;  // of several things
  bool isSelected = false;
  Callback<void()> onActivated = {};
  Vector2 size = {};
  bool operator==(const ItemTileProps&) const = default;
};

double heightOfItemTile(double width, double footerHeight);  // with two lines for the name

// A picture as wide as the tile, a name, and a foot. The whole of it can be tapped.
class ItemTile : public vuxel::Component<ItemTileProps> {
  vuxel::Element render() override;
  vuxel::Element renderPicture();
};

vuxel::Element ItemTileIcon(const std::string& image);
// Of the text: a name becomes a little smaller before one of its words is broken.
double sizeOfItemName(const std::string& name, double width);
vuxel::Element ItemTileName(const std::optional<std::string>& name, const Attributes& attributes = {});

}  // namespace widgets
