#include "common/search/slices.h"

#include "common/configuration/Features.h"
#include "common/search/actions.h"
#include "packages/kelta/handlers.h"

using kelta::putEntry;

const kelta::Slice<BySearch<Shared<SearchInGames>>> slices::SearchesInGames{
    "SearchesInGames",
    {},
    [](const BySearch<Shared<SearchInGames>>& searches, const actions::AppendSearchInGames& action) {
      SearchInGames all = *action.searchInGames;
      if (const Shared<SearchInGames> before = searches.get(action.searchUuid))
        all.entries.insert(all.entries.begin(), before->entries.begin(), before->entries.end());
      return searches.set(action.searchUuid, share(std::move(all)));
    },
    [](const BySearch<Shared<SearchInGames>>& searches, const actions::RemoveSearchInGames& action) {
      return searches.contains(action.searchUuid) ? searches.erase(action.searchUuid) : searches;
    }};

const kelta::Slice<BySearch<SearchStatus>> slices::SearchesInGamesStatus{
    "SearchesInGamesStatus",
    {},
    putEntry(&actions::SetSearchInGamesStatus::searchUuid, &actions::SetSearchInGamesStatus::status)};

const kelta::Slice<BySearch<SearchParameters>> slices::SearchesParameters{
    "SearchesParameters",
    {},
    putEntry(&actions::SetSearchParameters::searchUuid, &actions::SetSearchParameters::parameters)};

const kelta::Slice<BySearch<Constants::SearchTypes>> slices::SearchesTypes{
    "SearchesTypes", {}, [](const BySearch<Constants::SearchTypes>& types, const actions::SetSearchType& action) {
      return flags::IsUniCatalogPageEnabled() ? types.set(action.searchUuid, action.searchType) : types;
    }};
