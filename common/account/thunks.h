#pragma once

#include "common/account/PurchaseProduct.h"
#include "common/http/Fetch.h"

namespace thunks {

extern const Fetch<Done(UserId)> ApiFetchEconomyCurrency;  // the balance
extern const Fetch<Done()> FetchNotificationCount;         // all badges; one that does not come stays as it was

// The avatars that a new user can choose from, with their looks.
extern const Fetch<Done()> FetchSignUpBundles;

// Sends a purchase once. A refusal is an answer too; a request that fails shows a toast.
extern const Fetch<::PurchaseProduct(Session&, std::int64_t productId, PurchaseDetail detail)> PurchaseProduct;
void SetPurchaseErrorToast(kelta::Store& store, PurchaseErrors error);

// Log-out: everything in the store but what it says of the screen and of signing in is back at its start.
void ClearUserSpecificData(kelta::Store& store);

}  // namespace thunks
