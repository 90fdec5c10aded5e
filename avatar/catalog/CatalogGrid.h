#pragma once

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/CatalogList.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct CatalogCardProps {
  std::optional<ItemId> item = {};  // nothing: still on its way
  Vector2 size = {};
  bool hasPrice = true;
  Callback<void()> onActivated = {};
  // From the store.
  Shared<CatalogItem> known = {};
  bool isTriedOn = false;
  bool operator==(const CatalogCardProps&) const = default;
};

// A thing that can be bought, with its name and price.
class CatalogCard : public vuxel::Component<CatalogCardProps> {
 public:
  static constexpr double GAP = 10;     // between two of them
  static Vector2 sizeIn(double width);  // of each in a grid that is so wide
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderPrice();
};

struct CatalogGridProps {
  std::string list = {};  // of slices::CatalogLists
  double width = 0;
  RetrievalStatus status = RetrievalStatus::NotStarted;
  Callback<Promise<Done>()> onFetch = {};  // the next page
  // From the store.
  Shared<CatalogList> content = {};
  bool isOnTop = false;  // the catalog, whose page stays mounted while somebody is elsewhere
  bool operator==(const CatalogGridProps&) const = default;
};

// Things of the catalog. A tap tries one on and opens its details; a second one closes them.
class CatalogGrid : public vuxel::Component<CatalogGridProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderItems();
  vuxel::Element renderKeyword();
  vuxel::Element renderCards(std::size_t count);
  bool hasItems() const { return props.content && !props.content->items.empty(); }
  void open(std::size_t index);
};

}  // namespace avatar
