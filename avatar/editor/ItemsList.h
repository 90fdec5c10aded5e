#pragma once

#include <optional>
#include <vector>

#include "avatar/pages/Things.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ItemsListProps {
  PagePlace place = {};
  double width = 0;
  // From the store.
  Things things = {};
  bool hasAvatar = false, isOnTop = false;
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
