#pragma once

#include <string>

#include "base/Shared.h"
#include "common/http/PerformFetch.h"
#include "common/search/SearchInGames.h"
#include "common/search/SearchStates.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GamesSearchProps {
  std::string searchUuid = {};
  SearchParameters searchParameters = {};
  // From the store.
  Shared<SearchInGames> found = {};
  RetrievalStatus status = {};
  double screenWidth = 0;
  bool operator==(const GamesSearchProps&) const = default;
};

// The games that a search finds, below what else it could look for. They are forgotten when it goes.
class GamesSearch : public vuxel::Component<GamesSearchProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(search()); }
  void willUnmount() override;
  vuxel::Element render() override;
  vuxel::Element renderResults();
  vuxel::Element renderHeader();
  vuxel::Element renderKeyword(const char* label, const std::string& keyword, Callback<void()> press = {});

  Promise<Done> search();
  void searchInstead(const std::string& keyword) const;
  void searchPlayers() const;
  void reportOpened(int index) const;
};

}  // namespace app
