#include "common/account/DevSub.h"

#include "common/http/Reply.h"

DevSub DevSub::fromJsonData(const Json& json) {
  const Json& plan = json["planData"];
  if (!plan.isRecord()) throw JsonError("The subscription has no plan");
  const bool isAutoRenewing = json["isAutoRenewing"].boolean().value_or(false);
  const auto text = [](const Json& record, std::string_view name) { return record[name].text().value_or(""); };
  return {.id = idIn(json, "id"),
          .status = text(json, "status"),
          .isAutoRenewing = isAutoRenewing,
          .isRenewingOnSite = isAutoRenewing,
          .expirationDate = text(json, "expirationDate"),
          .name = text(plan, "name"),
          .description = text(plan, "description"),
          .planStatus = text(plan, "status"),
          .price = plan["priceInTokka"].number().value_or(0),
          .image = plan["imageAssetId"].id().value_or(""),
          .gameId = plan["universeId"].id().value_or(""),
          .gameName = text(json["gameData"], "name")};
}
