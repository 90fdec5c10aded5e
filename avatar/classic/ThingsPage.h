#pragma once

#include <optional>

#include "avatar/classic/ThingMenu.h"
#include "avatar/pages/Things.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ThingsPageProps {
  PagePlace place = {};
  double width = 0;
  // From the store.
  Things things = {};
  bool isOnTop = false;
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
  void willUpdate(const Props& next) override;
  void didUpdate(const Props& previous, const ThingsPageState&) override;
  vuxel::Element render() override;
  vuxel::Element renderCards();
  Promise<Done> fetch() const;
  void toggle(const ItemId& item) const;

  SteadyThings _items;
};

}  // namespace avatar
