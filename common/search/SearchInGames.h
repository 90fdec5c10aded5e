#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/games/GameSort.h"

struct SearchParameters {
  std::string searchKeyword = {};
  bool isKeywordSuggestionEnabled = false;
  bool operator==(const SearchParameters&) const = default;
};

struct SearchInGames {  // what a search for games has found so far
  std::string keyword = {};
  std::vector<GameSortEntry> entries = {};
  std::optional<std::string> suggestedKeyword = {}, correctedKeyword = {}, filteredKeyword = {};
  int rowsRequested = 0;
  bool hasMoreRows = false, isKeywordSuggestionEnabled = false;
  bool operator==(const SearchInGames&) const = default;
};
