#pragma once

#include "common/account/PurchaseProduct.h"
#include "common/http/Fetch.h"

namespace thunks {

extern const Fetch<Done(Session&)> ApiFetchEconomyCurrency;  // the balance

void FetchNotificationCount(Session& session);               // all badges; each stays as it was until it comes
void HearNotificationCount(kelta::Store& store, int count);  // from the host

// The avatars that a new user can choose from, with the looks that come soon.
extern const Fetch<Done()> FetchSignUpBundles;
extern const Fetch<Done(std::string outfitId)> FetchSignUpLook;  // of one that has not come with them

// Buys once. When the answer gets lost, it ends as soon as the site has told whether it `isOwned`. A refusal is an
// answer too; after each the balance is asked for. A toast tells that nothing was bought because a request has failed.
extern const Fetch<::PurchaseProduct(Session&, std::int64_t productId, PurchaseDetail detail,
                                     std::function<Promise<bool>()> isOwned)>
    PurchaseProduct;
void SetPurchaseErrorToast(kelta::Store& store, PurchaseErrors error);

// Log-out: everything in the store but what it says of the screen and of signing in is back at its start.
void ClearUserSpecificData(kelta::Store& store);

}  // namespace thunks
