#pragma once

#include <string>

#include "base/Enumeration.h"
#include "common/Ids.h"

class Json;

ENUMERATION(DevSubStatus, Active, Inactive);
ENUMERATION(DevSubPlanStatus, Open, Closed, Archived);

struct DevSub {                                              // a subscription to what a game sells
  std::string id = {}, status = {};                          // the latter: a name of DevSubStatus
  bool isAutoRenewing = false;                               // as the user wishes
  std::string expirationDate = {};                           // ISO 8601
  std::string name = {}, description = {}, planStatus = {};  // the last: a name of DevSubPlanStatus
  double price = 0;                                          // a month, in Tokka
  AssetId image = {};
  UniverseId gameId = {};
  std::string gameName = {};
  bool operator==(const DevSub&) const = default;

  static DevSub fromJsonData(const Json& json);  // throws for a reply without an id or a plan
};
