#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/Enumeration.h"

class Json;

ENUMERATION(PurchaseErrors, NotEnoughTokka, PurchaseDisabled, UnknownFailure, NotForSale, Under13, AlreadyOwn,
            TooManyPurchases, InvalidRequest, Unauthorized);
std::string_view PurchaseErrorLocalizationKeys(PurchaseErrors error);

struct PurchaseDetail {  // what the buyer saw; the service refuses anything else
  std::int64_t expectedPrice = 0, expectedSellerId = 0;
  bool isOfCatalog = false;      // a thing to wear: the service takes its numbers as texts
  std::string userAssetId = {};  // the copy that somebody sells on; "" for none
};

struct PurchaseProduct {  // what the economy service answers to a purchase
  bool purchased = false;
  std::optional<PurchaseErrors> error = {};  // why not
  std::int64_t productId = 0, statusCode = 0;
  std::string title = {}, showDivId = {};
  double shortfallPrice = 0;  // what the buyer lacks
  bool operator==(const PurchaseProduct&) const = default;

  static PurchaseProduct fromJsonData(const Json& json);
};
