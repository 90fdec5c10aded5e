#pragma once

#include <optional>
#include <set>
#include <vector>

#include "avatar/classic/ThingMenu.h"
#include "avatar/pages/Category.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ThingsPageProps {
  PagePlace place = {};
  double width = 0;
  // From the store.
  std::vector<ItemId> items = {};
  std::set<ItemId> worn = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool hasMore = false;
  bool operator==(const ThingsPageProps&) const = default;
};

struct ThingsPageState {
  std::optional<HeldThing> menu = {};
  bool operator==(const ThingsPageState&) const = default;
};

// What the user owns of a kind, wears now, or has worn lately: a tap puts it on or takes it off. A card that is held
// offers that in a menu, and the thing's details.
class ThingsPage : public vuxel::Component<ThingsPageProps, ThingsPageState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderCards();
  Promise<Done> fetch() const;
  void activate(const ItemId& item) const;
  const Category& category() const { return categoryAt(PageTable::Classic, props.place); }
};

}  // namespace avatar
