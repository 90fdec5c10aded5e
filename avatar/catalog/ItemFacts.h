#pragma once

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ItemFactsProps {
  ItemId item = {};
  double width = 0;
  Shared<CatalogItem> known = {};  // from the store
  bool operator==(const ItemFactsProps&) const = default;
};

struct ItemFactsState {
  bool isWhole = false;  // the description
  bool operator==(const ItemFactsState&) const = default;
};

// What there is to know of a thing of the catalog, and what goes with it. Placeholders stand for what is on its way.
class ItemFacts : public vuxel::Component<ItemFactsProps, ItemFactsState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { load(nullptr); }
  void didUpdate(const Props& previous, const ItemFactsState&) override { load(previous.known); }
  vuxel::Element render() override;
  vuxel::Element renderPicture();
  vuxel::Element renderCards(const std::optional<std::vector<ItemId>>& items,
                             const Callback<void(std::size_t index)>& onActivated = {});
  vuxel::Element renderContent();
  vuxel::Element renderDescription();
  vuxel::Element renderCounts();
  vuxel::Element renderRows();
  vuxel::Element renderRecommended();
  void load(const Shared<CatalogItem>& before);
  void open(std::size_t recommended);
};

}  // namespace avatar
