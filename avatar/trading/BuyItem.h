#pragma once

#include <string>

#include "base/Arguments.h"
#include "common/SharedNames.h"
#include "common/catalog/ItemId.h"
#include "common/http/Fetch.h"

SHARED_NAMES(avatar)

struct AssetCopy;
struct CatalogItem;

namespace avatar {

struct Offer : Arguments {  // what somebody is asked whether they want to buy
  ItemId item = {};
  double price = 0;  // that they have seen: the service refuses any other
  UserId sellerId = {};
  std::string sellerName = {};
  std::string userAssetId = {};  // the copy of a user who sells it on; "" where the platform or its maker sells
};

// What a thing costs now, and from whom: of one that users sell on, the cheapest copy. Nothing where nobody sells it.
Shared<Offer> offerOf(const kelta::State& state, const ItemId& item);
Shared<Offer> offerOf(const ItemId& item, const AssetCopy& copy);  // that somebody sells on

namespace thunks {

// Asks whether they want to; who has too little Tokka is told.
Promise<Done> AskToBuy(Session& session, Shared<Offer> offer);

// Sends a purchase, once. A toast says how it ended. What is bought is the user's from then on, and worn if they asked
// for it. After an answer that was lost it goes on until the site has said whose it is. It fails unless it was bought.
extern const Fetch<Done(Session&, std::string productId, Shared<Offer>, bool isWornAtOnce)> BuyItem;

}  // namespace thunks

}  // namespace avatar
