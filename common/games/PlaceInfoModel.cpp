#include "common/games/PlaceInfoModel.h"

#include "common/http/Reply.h"

PlaceInfoModel PlaceInfoModel::fromWeb(const Json& data) {
  return {.placeId = idIn(data, "placeId"),
          .universeId = idIn(data, "universeId"),
          .universeRootPlaceId = data["universeRootPlaceId"].id().value_or(""),
          .name = textIfAny(data, "name"),
          .description = textIfAny(data, "description"),
          .url = textIfAny(data, "url"),
          .builder = textIfAny(data, "builder"),
          .builderId = data["builderId"].id().value_or(""),
          .isPlayable = data["isPlayable"].boolean(),
          .reasonProhibited = textIfAny(data, "reasonProhibited"),
          .price = data["price"].number(),
          .imageToken = textIfAny(data, "imageToken")};
}
