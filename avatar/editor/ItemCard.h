#pragma once

#include <optional>

#include "avatar/pages/Category.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ItemCardProps {
  PagePlace place = {};             // of the page that lists it
  std::optional<ItemId> item = {};  // nothing: still on its way
  double side = 0;
  bool isWorn = false;
  bool isKnown = false;  // from the store
  bool operator==(const ItemCardProps&) const = default;
};

// A thing or a costume of the user, marked while it is worn. A tap puts it on, or takes a thing off.
class ItemCard : public vuxel::Component<ItemCardProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { learn(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void learn();
  void activate() const;
};

// Stands before the costumes: a tap keeps what is worn as a new one.
vuxel::Element SaveTile();

}  // namespace avatar
