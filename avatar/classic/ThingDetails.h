#pragma once

#include "base/Arguments.h"
#include "common/catalog/CatalogItem.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ThingDetailsArguments : Arguments {  // of the overlay
  explicit ThingDetailsArguments(ItemId which) : item(std::move(which)) {}
  ItemId item;
};

struct ThingDetailsProps {
  ItemId item = {};
  // From the store.
  Shared<CatalogItem> known = {};
  double screenHeight = 0;
  bool isLost = false;
  bool operator==(const ThingDetailsProps&) const = default;
};

// Who made a thing that the user owns, and what they say of it.
class ThingDetails : public vuxel::Component<ThingDetailsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
};

}  // namespace avatar
