#pragma once

#include <string>

#include "base/Shared.h"
#include "common/search/SearchInGames.h"
#include "common/search/SearchStates.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

template <class T>
using BySearch = immo::Map<std::string, T>;  // by the search's id

namespace slices {
extern const kelta::Slice<BySearch<Shared<SearchInGames>>> SearchesInGames;
extern const kelta::Slice<BySearch<SearchStatus>> SearchesInGamesStatus;
extern const kelta::Slice<BySearch<SearchParameters>> SearchesParameters;
extern const kelta::Slice<BySearch<Constants::SearchTypes>> SearchesTypes;  // empty without the app's own catalog
}  // namespace slices
