#pragma once

#include "packages/vuxel/Component.h"
#include "shell/games/Place.h"

namespace shell {

struct FavoriteButtonProps {
  PlaceId placeId = {};
  Attributes attributes = {};
  std::optional<bool> isFavorited = {};  // from the store; nothing: not known yet
  bool operator==(const FavoriteButtonProps&) const = default;
};

// Puts a game among the favourites, or takes it out.
class FavoriteButton : public vuxel::Component<FavoriteButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace shell
