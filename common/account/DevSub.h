#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "common/Ids.h"

class Json;

struct DevSub {                      // a subscription to what a game sells
  std::string id = {}, status = {};  // the latter: a name of DevSubStatus
  bool isAutoRenewing = false;
  std::string expirationDate = {};                           // ISO 8601
  std::string name = {}, description = {}, planStatus = {};  // the last: a name of DevSubPlanStatus
  double price = 0;                                          // a month, in Tokka
  AssetId image = {};
  UniverseId gameId = {};
  std::string gameName = {};
  bool operator==(const DevSub&) const = default;

  static DevSub fromJsonData(const Json& json);  // throws for a reply without an id or a plan
};

struct PurchaseProduct {  // what the economy service answers to a purchase
  bool purchased = false;
  std::int64_t productId = 0, statusCode = 0;
  std::string title = {}, showDivId = {};
  double shortfallPrice = 0;
  bool operator==(const PurchaseProduct&) const = default;

  static PurchaseProduct fromJsonData(const Json& json);
};
