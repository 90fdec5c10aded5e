#pragma once

#include <string>
#include <string_view>

#include "base/Shared.h"
#include "common/search/SearchInGames.h"
#include "common/search/SearchStates.h"

// `searchUuid` names one search: the detail of its page.
namespace actions {

struct SetSearchParameters {
  static constexpr std::string_view type = "SetSearchParameters";
  std::string searchUuid;
  SearchParameters parameters;
};
struct SetSearchType {
  static constexpr std::string_view type = "SetSearchType";
  std::string searchUuid;
  Constants::SearchTypes searchType = Constants::SearchTypes::Games;
};
struct AppendSearchInGames {  // the next page of results
  static constexpr std::string_view type = "AppendSearchInGames";
  std::string searchUuid;
  Shared<SearchInGames> searchInGames;
};
struct RemoveSearchInGames {
  static constexpr std::string_view type = "RemoveSearchInGames";
  std::string searchUuid;
};
struct SetSearchInGamesStatus {
  static constexpr std::string_view type = "SetSearchInGamesStatus";
  std::string searchUuid;
  SearchStatus status = SearchStatus::Open;
};

}  // namespace actions
