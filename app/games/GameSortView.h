#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/GameSort.h"
#include "common/games/GameSorts.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameSortViewProps {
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
  bool operator==(const GameSortViewProps&) const = default;
};

// What a sort reads, loads and reports, as a row or as a grid.
class GameSortView : public vuxel::Component<GameSortViewProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 protected:
  // Unless there is no more, it loads already or has failed some seconds ago.
  void loadMore(int count = Constants::DEFAULT_GAME_FETCH_COUNT);
  bool isShown() const;  // with games, or as long as they may come
  // In place of the games: what loads them once they have failed, or tiles without any.
  vuxel::Element renderAbsent(Vector2 tile, double margin, int rows = 1);

  void didMount() override;

  const Callback<void()> _seeAll = [this] { seeAll(); };
  const Callback<void(int)> _reportOpened = [this](int index) { reportOpened(index); };

 private:
  void init() override { follow(props); }
  void willUpdate(const Props& next) override { follow(next); }
  void follow(const Props& now);
  Promise<Done> load(int count);
  void seeAll();
  void reportOpened(int index) const;

  bool _isLoading = false, _hasFailed = false;
  double _restsUntil = 0;  // after a page that failed
};

}  // namespace app
