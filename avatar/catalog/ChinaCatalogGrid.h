#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/catalog/ItemId.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ChinaCatalogGridProps {
  std::vector<BundleId> bundleIds = {};
  std::vector<AssetId> assetIds = {};
  std::string thumbnailSize = "150";  // or "420": of the pictures that the cards will need
  Vector2 cardSize = {};
  std::optional<std::size_t> numberOfRowsToShow = {};  // at most
  Callback<vuxel::Element(const ItemId& item, std::size_t index)> renderItem = {};
  bool operator==(const ChinaCatalogGridProps&) const = default;
};

// Bundles and then single things, as the edition for China shows them.
class ChinaCatalogGrid : public vuxel::Component<ChinaCatalogGridProps> {
  void didMount() override;
  vuxel::Element render() override;
};

}  // namespace avatar
