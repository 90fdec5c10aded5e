#include "common/account/PurchaseProduct.h"

#include "base/Json.h"

PurchaseProduct PurchaseProduct::fromJsonData(const Json& json) {
  const auto answer = json["purchased"].boolean();
  if (!answer) throw JsonError("The reply does not say whether anything was bought");
  const bool purchased = *answer;
  const double shortfall = json["shortfallPrice"].number().value_or(0);
  const auto reason = fromText<PurchaseErrors>(json["reason"].text().value_or(""));  // not always told
  const auto likely = shortfall > 0 ? PurchaseErrors::NotEnoughTokka : PurchaseErrors::UnknownFailure;
  return {.purchased = purchased,
          .error = purchased ? std::nullopt : std::optional(reason.value_or(likely)),
          .productId = json["productId"].integer().value_or(0),
          .statusCode = json["statusCode"].integer().value_or(0),
          .title = json["title"].text().value_or(""),
          .showDivId = json["showDivId"].text().value_or(""),
          .shortfallPrice = shortfall};
}

std::string_view PurchaseErrorLocalizationKeys(PurchaseErrors error) {
  switch (error) {
    case PurchaseErrors::NotEnoughTokka: return "CoreScripts.PurchasePrompt.PurchaseFailed.NotEnoughTokka";
    case PurchaseErrors::PurchaseDisabled: return "CoreScripts.PurchasePrompt.PurchaseFailed.PurchaseDisabled";
    case PurchaseErrors::NotForSale: return "CoreScripts.PurchasePrompt.PurchaseFailed.NotForSale";
    case PurchaseErrors::Under13: return "CoreScripts.PurchasePrompt.PurchaseFailed.Under13";
    case PurchaseErrors::AlreadyOwn: return "CoreScripts.PurchasePrompt.PurchaseFailed.AlreadyOwn";
    case PurchaseErrors::TooManyPurchases: return "Feature.Toast.NetworkingError.TooManyRequests";
    case PurchaseErrors::Unauthorized: return "Feature.Toast.NetworkingError.Unauthorized";
    case PurchaseErrors::UnknownFailure:
    case PurchaseErrors::InvalidRequest: break;
  }
  return "CoreScripts.PurchasePrompt.PurchaseFailed.UnknownFailureNoItemName";
}
