#include <gtest/gtest.h>

#include "common/games/actions.h"
#include "common/games/slices.h"
#include "common/search/actions.h"
#include "common/search/slices.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

TEST(Game, NeedsItsIdsAndKeepsAllTheirDigits) {
  const auto game = [](const char* json) { return Game::fromJsonData(Json::parse(json)); };
  const Game read = game(R"({"universeId":12345678901234567,"placeId":"7","creatorId":1,"name":"Rally","price":null})");
  EXPECT_EQ(read.universeId, "12345678901234567");
  EXPECT_FALSE(read.price);
  EXPECT_THROW(game(R"({"universeId":1,"placeId":true,"creatorId":1})"), JsonError);
  EXPECT_EQ(GameSort::fromJsonData(Json::parse(R"({"name":"TopRated"})")).displayIcon,
            "UniApp/category/filter_toprated");
  EXPECT_EQ(GameSort::fromJsonData(Json::parse("{}")).displayIcon, "UniApp/category/filter_default");
}

TEST(GameSlices, AFriendWhoMovesOnIsInOneGameOnly) {
  Rig rig;
  kelta::Store store;
  const auto goes = [&](std::optional<UniverseId> to, std::optional<UniverseId> from) {
    store.dispatch(actions::ReceivedUserPresence{User{.id = "1", .universeId = std::move(to)}, std::move(from)});
  };
  const auto playersOf = [&](const char* game) { return store.state()[slices::InGameUsersByGame].get(game).size(); };
  goes("3001", {});
  goes("3001", "3001");
  EXPECT_EQ(playersOf("3001"), 1u);
  goes("3002", "3001");
  EXPECT_EQ(playersOf("3001"), 0u);
  EXPECT_EQ(playersOf("3002"), 1u);
}

TEST(SearchSlices, PagesOfResultsAddUp) {
  Rig rig;
  kelta::Store store;
  const auto append = [&](UniverseId id, bool hasMoreRows) {
    store.dispatch(actions::AppendSearchInGames{
        "a", share(SearchInGames{.entries = {{.universeId = std::move(id)}}, .hasMoreRows = hasMoreRows})});
  };
  append("3001", true);
  append("3002", false);
  const Shared<SearchInGames> found = store.state()[slices::SearchesInGames].get("a");
  ASSERT_EQ(found->entries.size(), 2u);
  EXPECT_EQ(found->entries[0].universeId, "3001");
  EXPECT_FALSE(found->hasMoreRows);
}

}  // namespace
