#include "common/games/Game.h"

#include "common/http/Reply.h"

namespace {

std::int64_t countIn(const Json& json, std::string_view name) { return json[name].integer().value_or(0); }

std::vector<std::string> textsIn(const Json& json, std::string_view name) {
  std::vector<std::string> texts;
  for (const Json& item : json[name].items()) {
    if (item.isText()) texts.push_back(*item.text());
  }
  return texts;
}

template <class T>
T needed(std::optional<T> value, const char* name) {
  if (!value) throw JsonError("The reply has no usable \"" + std::string(name) + "\"");
  return *std::move(value);
}

}  // namespace

Game Game::fromJsonData(const Json& json) {
  return {.universeId = idIn(json, "universeId"),
          .placeId = idIn(json, "placeId"),
          .creatorId = json["creatorId"].id().value_or(""),  // an account may be gone
          .creatorName = textIfAny(json, "creatorName"),
          .creatorType = textIfAny(json, "creatorType"),
          .imageToken = textIfAny(json, "imageToken"),
          .name = textIfAny(json, "name"),
          .totalUpVotes = countIn(json, "totalUpVotes"),
          .totalDownVotes = countIn(json, "totalDownVotes"),
          .price = json["price"].number()};
}

GameDetail GameDetail::fromJsonData(const Json& json) {
  const Json& creator = json["creator"];
  if (!creator.isRecord()) throw JsonError("The reply has no creator");
  return {.id = idIn(json, "id"),
          .rootPlaceId = idIn(json, "rootPlaceId"),
          .name = textIfAny(json, "name"),
          .description = textIfAny(json, "description"),
          .creator = {creator["id"].id().value_or(""), textIfAny(creator, "name"), textIfAny(creator, "type")},
          .price = json["price"].number(),
          .isExperimental = json["isExperimental"].boolean().value_or(false),
          .allowedGearGenres = textsIn(json, "allowedGearGenres"),
          .allowedGearCategories = textsIn(json, "allowedGearCategories"),
          .playing = countIn(json, "playing"),
          .visits = countIn(json, "visits"),
          .maxPlayers = countIn(json, "maxPlayers"),
          .created = textIfAny(json, "created"),
          .updated = textIfAny(json, "updated"),
          .forgewellAccessToApisAllowed = json["forgewellAccessToApisAllowed"].boolean().value_or(false),
          .universeAvatarType = textIfAny(json, "universeAvatarType"),
          .genre = textIfAny(json, "genre")};
}

GameProductInfo GameProductInfo::fromJsonData(const Json& json) {
  return {.universeId = idIn(json, "universeId"),
          .isForSale = needed(json["isForSale"].boolean(), "isForSale"),
          .productId = needed(json["productId"].integer(), "productId"),
          .price = needed(json["price"].number(), "price"),
          .sellerId = needed(json["sellerId"].integer(), "sellerId")};
}

GamePlayability GamePlayability::fromJsonData(const Json& json) {
  return {.universeId = idIn(json, "universeId"),
          .isPlayable = needed(json["isPlayable"].boolean(), "isPlayable"),
          .playabilityStatus = needed(json["playabilityStatus"].text(), "playabilityStatus")};
}
