#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/GameSort.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GamesListProps {
  std::string sortName = {};
  // From the store.
  GameSort sort = {};
  Shared<GameSortContents> contents = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const GamesListProps&) const = default;
};

// All games of a sort, and the way to the other sorts.
class GamesList : public vuxel::Component<GamesListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderGames();
  void switchTo(const std::string& sortName, int place) const;

  std::string _page;  // the tab it was opened from, for the reports
};

}  // namespace app
