#pragma once

#include <optional>

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ItemMenuProps {
  ItemId item = {};
  // From the store.
  Shared<CatalogItem> known = {};
  std::optional<bool> isFavorited = {};
  bool isInEditor = false;  // the menu belongs to details that were opened there
  bool operator==(const ItemMenuProps&) const = default;
};

struct ItemMenuState {
  std::optional<Rect> button = {};  // on the screen, while the menu is open
  bool operator==(const ItemMenuState&) const = default;
};

// A button with what else can be done with a thing of the catalog.
class ItemMenu : public vuxel::Component<ItemMenuProps, ItemMenuState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderMenu();
  void open(const Object& button);
  void favorite() const;
  void sell();
  void close() { setState(&ItemMenuState::button, std::nullopt); }
};

}  // namespace avatar
