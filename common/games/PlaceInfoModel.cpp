#include "common/games/PlaceInfoModel.h"

#include "common/http/Reply.h"

PlaceInfoModel PlaceInfoModel::fromWeb(const Json& data) {
  const auto text = [&](std::string_view name) { return data[name].text().value_or(""); };
  return {.placeId = idIn(data, "placeId"),
          .universeId = idIn(data, "universeId"),
          .universeRootPlaceId = data["universeRootPlaceId"].id().value_or(""),
          .name = text("name"),
          .description = text("description"),
          .url = text("url"),
          .builder = text("builder"),
          .builderId = data["builderId"].id().value_or(""),
          .isPlayable = data["isPlayable"].boolean(),
          .reasonProhibited = text("reasonProhibited"),
          .price = data["price"].number(),
          .imageToken = text("imageToken")};
}
