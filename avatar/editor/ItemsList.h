#pragma once

#include <optional>
#include <set>
#include <vector>

#include "avatar/pages/Category.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ItemsListProps {
  PagePlace place = {};
  double width = 0;
  // From the store.
  std::vector<ItemId> owned = {};
  bool hasMore = false;
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of its first page
  bool hasAvatar = false, isOnTop = false;
  std::set<AssetId> lost = {};
  int emoteSlot = 1;  // that the list is for, if it has emotes
  bool operator==(const ItemsListProps&) const = default;
};

struct ItemsListState {
  std::optional<std::vector<ItemId>> first = {};  // nothing: the list or the avatar is still on its way
  bool operator==(const ItemsListState&) const = default;
};

// What the user owns of a kind, or their costumes. What was worn when the list came up stands first, and stays there
// whatever is put on or taken off meanwhile, until somebody comes back to it.
class ItemsList : public vuxel::Component<ItemsListProps, ItemsListState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const ItemsListState&) override;
  vuxel::Element render() override;
  vuxel::Element renderItems();
  vuxel::Element renderCards(const std::vector<std::optional<ItemId>>& items);
  vuxel::Element renderNone();

  const Category& category() const { return categoryAt(PageTable::Redesigned, props.place); }
  Promise<Done> fetch() const;
  void putWornFirst();
};

}  // namespace avatar
