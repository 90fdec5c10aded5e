#pragma once

#include "common/Ids.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace app {

struct GameFavoriteButtonProps {
  UniverseId universeId = {};
  bool isFavorite = false;  // from the store
  bool operator==(const GameFavoriteButtonProps&) const = default;
};

// A row of a menu that makes a game a favourite, or no longer one.
class GameFavoriteButton : public vuxel::Component<GameFavoriteButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

}  // namespace app
