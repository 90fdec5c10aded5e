#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/GameSort.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameCarouselProps {
  std::string sortName = {};
  int place = 0;          // the sort's place on its page, counted from 1
  std::string page = {};  // "home" or "games", for the reports
  double margin = 24;     // of the page
  bool friendFooterEnabled = false;
  // From the store.
  GameSort sort = {};
  Shared<GameSortContents> contents = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  double screenWidth = 0;
  bool operator==(const GameCarouselProps&) const = default;
};

// One sort of games as a row under its title. The title leads to all of them; the row loads more as it moves on.
class GameCarousel : public vuxel::Component<GameCarouselProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderTile(std::size_t index);
  Promise<Done> loadMore();
  void seeAll();
  void reportOpened(int index) const;
  Vector2 cardSize() const;

  bool _isLoading = false;
  const Callback<void()> _loadMore = [this] {
    if (!_isLoading && props.contents->hasMoreRows) run(loadMore());
  };
  const Callback<void(int)> _reportOpened = [this](int index) { reportOpened(index); };
};

}  // namespace app
