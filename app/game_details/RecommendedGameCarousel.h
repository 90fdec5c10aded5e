#pragma once

#include <vector>

#include "common/Ids.h"
#include "common/games/GameSort.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct RecommendedGameCarouselProps {
  UniverseId universeId = {};
  double width = 0, margin = 0;  // of the page, and at both its sides
  bool isOnPage = false;         // where a game starts when it is held; else on a sheet
  // From the store.
  std::vector<GameSortEntry> entries = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool isAboveGame = false;  // the page below tells of a game, too
  bool operator==(const RecommendedGameCarouselProps&) const = default;
};

// What else whoever likes a game may like. Nothing where the site has no idea.
class RecommendedGameCarousel : public vuxel::Component<RecommendedGameCarouselProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Child renderGame(std::size_t index, Vector2 size) const;
};

}  // namespace app
