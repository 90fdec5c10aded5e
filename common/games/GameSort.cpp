#include "common/games/GameSort.h"

#include "common/http/Reply.h"

namespace {

std::string iconOf(std::string_view sortName) {
  static constexpr std::pair<std::string_view, std::string_view> ICONS[] = {
      {"Featured", "UniApp/category/filter_featured"},
      {"FriendActivity", "UniApp/category/filter_friendsplaying"},
      {"MyFavorite", "UniApp/category/filter_myfavorites"},
      {"MyRecent", "UniApp/category/filter_continueplaying"},
      {"Popular", "UniApp/category/filter_popular"},
      {"PopularInCountry", "UniApp/category/filter_popularnearyou"},
      {"TopGrossing", "UniApp/category/filter_topearning"},
      {"TopRated", "UniApp/category/filter_toprated"},
      {"TopRetaining", "UniApp/category/filter_recommended"},
  };
  for (const auto& [name, icon] : ICONS) {
    if (name == sortName) return std::string(icon);
  }
  return "UniApp/category/filter_default";
}

}  // namespace

GameSort GameSort::fromJsonData(const Json& json) {
  const auto truth = [&](std::string_view name) { return json[name].boolean().value_or(false); };
  return {.token = textIfAny(json, "token"),
          .name = textIfAny(json, "name"),
          .displayName = textIfAny(json, "displayName"),
          .displayIcon = iconOf(textIfAny(json, "name")),
          .timeOptionsAvailable = truth("timeOptionsAvailable"),
          .genreOptionsAvailable = truth("genreOptionsAvailable"),
          .isDefaultSort = truth("isDefaultSort"),
          .numberOfRows = static_cast<int>(json["numberOfRows"].integer().value_or(0)),
          .contextUniverseId = json["contextUniverseId"].id().value_or(""),
          .contextCountryRegionId = json["contextCountryRegionId"].id().value_or(""),
          .gameSetTargetId = json["gameSetTargetId"].id().value_or("")};
}

GameSortEntry GameSortEntry::fromJsonData(const Json& json) {
  return {.universeId = idIn(json, "universeId"),
          .placeId = idIn(json, "placeId"),
          .isSponsored = json["isSponsored"].boolean().value_or(false),
          .adId = textIfAny(json, "nativeAdData"),
          .playerCount = json["playerCount"].integer().value_or(0)};
}
