#include "common/account/DevSub.h"

#include "common/http/Reply.h"

DevSub DevSub::fromJsonData(const Json& json) {
  const Json& plan = json["planData"];
  if (!plan.isRecord()) throw JsonError("The subscription has no plan");
  const bool isAutoRenewing = json["isAutoRenewing"].boolean().value_or(false);
  return {.id = idIn(json, "id"),
          .status = textIfAny(json, "status"),
          .isAutoRenewing = isAutoRenewing,
          .expirationDate = textIfAny(json, "expirationDate"),
          .name = textIfAny(plan, "name"),
          .description = textIfAny(plan, "description"),
          .planStatus = textIfAny(plan, "status"),
          .price = plan["priceInTokka"].number().value_or(0),
          .image = plan["imageAssetId"].id().value_or(""),
          .gameId = plan["universeId"].id().value_or(""),
          .gameName = textIfAny(json["gameData"], "name")};
}
