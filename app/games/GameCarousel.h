#pragma once

#include "app/games/GameSortView.h"

namespace app {

// One sort of games as a row under its title. The title leads to all of them; the row loads more as it moves on.
class GameCarousel : public GameSortView {
  vuxel::Element render() override;
  vuxel::Child renderTile(std::size_t index);
  Vector2 cardSize() const;

  const Callback<void()> _loadMore = [this] { loadMore(); };
};

}  // namespace app
