#include "avatar/trading/BuyItem.h"

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/reports/events.h"
#include "common/toasts/thunks.h"

namespace avatar {

namespace {

void report(const CatalogItem& item, double price) {
  const bool isBundle = item.id.type == ItemType::Bundle;
  const std::string kind = isBundle         ? std::string(item.bundleType ? toText(*item.bundleType) : "")
                           : item.assetType ? std::to_string(static_cast<int>(*item.assetType))
                                            : "";
  events::CatalogEvents::Purchase(Analytics().EventStream, isBundle, item.id.id, kind, price);
}

void wear(Session& session, const CatalogItem& item) {
  const AssetId id(item.id.id);
  const Shared<avatar::Avatar> avatar = session.state()[slices::Avatar];
  const bool canBeWorn = item.id.type == ItemType::Asset && item.assetType && *item.assetType != AssetType::Emote;
  if (avatar && canBeWorn && !isWorn(*avatar->worn, *item.assetType, id))
    thunks::ToggleEquipAsset(session.store, *item.assetType, id);
}

Promise<Done> buy(Session& session, std::string productId, Shared<Offer> offer, bool isWornAtOnce) {
  const auto product = toNumber<std::int64_t>(productId), seller = toNumber<std::int64_t>(std::string(offer->sellerId));
  const Failure incomplete("The site has not told what is for sale");
  if (!product || !seller) {
    thunks::SetNetworkingErrorToast(session.store, incomplete);
    throw incomplete;
  }
  PurchaseProduct reply;
  bool isUnknown = false;
  try {
    reply = co_await thunks::PurchaseProduct(session, *product,
                                             {.expectedPrice = static_cast<std::int64_t>(offer->price),
                                              .expectedSellerId = *seller,
                                              .isOfCatalog = true,
                                              .userAssetId = offer->userAssetId});
  } catch (const Failure&) {  // which a toast has said
    isUnknown = true;
  }
  (void)thunks::ApiFetchEconomyCurrency(session.store, session.networking, session.userId());
  const bool isOwned = reply.purchased || reply.error == PurchaseErrors::AlreadyOwn;
  thunks::ChangeItem(session.store, offer->item, [&](CatalogItem& item) {
    item.isOwned = item.isOwned || isOwned;
    item.hasDetails = item.hasDetails && !isUnknown;  // somebody must say anew
  });
  const Shared<CatalogItem> item = session.state()[slices::CatalogItems].get(offer->item);
  if (isUnknown || item->isResellable()) (void)thunks::FetchItemData(session, offer->item);
  if (reply.error) thunks::SetPurchaseErrorToast(session.store, *reply.error);
  if (!reply.purchased) throw Failure("It was not bought");

  report(*item, offer->price);
  thunks::ShowToast(session.store,
                    {.toastType = ToastType::SuccessConfirmation, .toastMessage = "Feature.Catalog.Label.Purchased"});
  if (isWornAtOnce) wear(session, *item);
  session.dispatch(actions::ClearSelectedItem{});
  thunks::CloseAllItemDetails(session.store);
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&, std::string, Shared<Offer>, bool)> thunks::BuyItem{"BuyItem", buy};

Shared<Offer> offerOf(const kelta::State& state, const ItemId& id) {
  const Shared<CatalogItem> item = state[slices::CatalogItems].get(id);
  if (!item) return nullptr;
  Offer offer;
  offer.item = id;
  offer.sellerId = item->sellerId;
  offer.sellerName = item->creator.name;
  if (item->isResellable()) {
    const Shared<Resale> resale = state[slices::Resales].get(AssetId(id.id));
    if (!resale || resale->sellers.empty() || !resale->sellers.front().price) return nullptr;
    const AssetCopy& copy = resale->sellers.front();
    offer.price = *copy.price;
    offer.sellerId = copy.ownerId;
    offer.sellerName = copy.ownerName;
    offer.userAssetId = copy.userAssetId;
  } else if (item->price && item->isPurchasable) {
    offer.price = *item->price;
  } else {
    return nullptr;
  }
  return share(std::move(offer));
}

}  // namespace avatar
