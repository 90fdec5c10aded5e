#include "avatar/trading/BuyItem.h"

#include <algorithm>

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/actions.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/http/askAnew.h"
#include "common/navigation/slices.h"
#include "common/overlay/actions.h"
#include "common/reports/events.h"
#include "common/toasts/thunks.h"
#include "engine/Local.h"
#include "engine/waitAtMost.h"

namespace avatar {

namespace {

void report(const CatalogItem& item, double price) {
  const bool isBundle = item.id.type == ItemType::Bundle;
  events::CatalogEvents::Purchase(Analytics().EventStream, isBundle, item.id.id, item.subType(), price);
}

// Also if the avatar has yet to be loaded.
Promise<Done> wear(Session& session, AssetId id, AssetType type) {
  if (!session.state()[slices::Avatar])
    co_await askUntilAnswered<Done>(session, [&session] { return thunks::GetAvatarData(session); });
  thunks::PutOn(session.store, type, id);
  co_return Done{};
}

// Details that nobody vouches for any more are asked for again.
Promise<Done> askForItem(Session& session, ItemId id) {
  return askAnew(session, thunks::FetchItemData.GetFetchingStatus(session.state(), id), [&session, id] {
    thunks::ChangeItem(session.store, id, [](CatalogItem& item) { item.hasDetails = false; });
    return thunks::FetchItemData(session, id);
  });
}

// After an answer that was lost.
Promise<bool> hasArrived(Session& session, Shared<Offer> offer) {
  if (offer->userAssetId.empty()) {
    co_await askForItem(session, offer->item);
    co_return session.state()[slices::CatalogItems].get(offer->item)->isOwned;
  }
  const AssetId asset(offer->item.id);
  co_await askAnew(session, thunks::FetchSellPageData.GetFetchingStatus(session.state(), asset),
                   [&session, asset] { return thunks::FetchSellPageData(session, asset); });
  const Shared<Resale> resale = session.state()[slices::Resales].get(asset);
  co_return std::ranges::find(resale->own, offer->userAssetId, &AssetCopy::userAssetId) != resale->own.end();
}

struct Questions {
  Newest asked;
};

// Nothing if it is theirs or not for sale any more.
Shared<Offer> offeredNow(const kelta::State& state, const ItemId& id) {
  const Shared<CatalogItem> item = state[slices::CatalogItems].get(id);
  return item->isGone || (item->isOwned && !item->isResellable()) ? nullptr : offerOf(state, id);
}

void forgetOffer(Session& session, const Offer& offer) {
  const AssetId asset(offer.item.id);
  const Shared<Resale> before = session.state()[slices::Resales].get(asset);
  if (offer.userAssetId.empty() || !before) return;
  Resale resale = *before;
  std::erase_if(resale.sellers, [&](const AssetCopy& copy) { return copy.userAssetId == offer.userAssetId; });
  session.dispatch(actions::SetResale{asset, share(std::move(resale))});
}

Promise<Done> buy(Session& session, std::string productId, Shared<Offer> offer, bool isWornAtOnce) {
  constexpr double MOST = 1e15;  // whole numbers are exact up to there
  const auto product = toNumber<std::int64_t>(productId), seller = toNumber<std::int64_t>(std::string(offer->sellerId));
  if (!product || !seller || offer->price > MOST) {
    const Failure incomplete("The site has not told what is for sale");
    thunks::SetNetworkingErrorToast(session.store, incomplete);
    throw incomplete;
  }
  const PurchaseDetail detail = {.expectedPrice = static_cast<std::int64_t>(offer->price),
                                 .expectedSellerId = *seller,
                                 .isOfCatalog = true,
                                 .userAssetId = offer->userAssetId};
  const auto isDone = [&session, offer] { return hasArrived(session, offer); };
  const PurchaseProduct reply = co_await thunks::PurchaseProduct(session, *product, detail, isDone);
  const bool isOwned = reply.purchased || reply.error == PurchaseErrors::AlreadyOwn;
  if (isOwned) {
    thunks::ChangeItem(session.store, offer->item, [](CatalogItem& item) { item.isOwned = true; });
    forgetOffer(session, *offer);
  }
  const Shared<CatalogItem> item = session.state()[slices::CatalogItems].get(offer->item);
  (void)askForItem(session, offer->item);  // what was on its way may be older, or it costs something else now
  if (reply.error) thunks::SetPurchaseErrorToast(session.store, *reply.error);
  if (!reply.purchased) throw Failure("It was not bought");

  report(*item, offer->price);
  const bool canBeWorn = item->id.type == ItemType::Asset && item->assetType && *item->assetType != AssetType::Emote;
  if (isWornAtOnce && canBeWorn) (void)wear(session, AssetId(item->id.id), *item->assetType);
  thunks::ShowToast(session.store,
                    {.toastType = ToastType::SuccessConfirmation, .toastMessage = "Feature.Catalog.Label.Purchased"});
  if (session.state()[slices::TryOn].item == offer->item) {  // else the buyer has gone on to something else
    session.dispatch(actions::ClearSelectedItem{});
    thunks::CloseAllItemDetails(session.store);
  }
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&, std::string, Shared<Offer>, bool)> thunks::BuyItem{"BuyItem", buy};

Promise<Done> thunks::AskToBuy(Session& session, Shared<Offer> offer) {
  constexpr double PATIENCE = 2;
  const auto turn = engine::local<Questions>().asked.begin();
  const PageInfo page = getCurrentPage(session.state());
  const auto isEnough = [&session, &offer] {
    const double* const balance = session.state()[slices::UserTokka].find(session.userId());
    return balance && *balance >= offer->price;
  };
  const ItemId id = offer->item;
  if (!isEnough()) {  // they may have got some meanwhile, or it costs less by now, or is theirs
    const bool isCopy = !offer->userAssetId.empty();  // the list of sellers would jump
    const auto renewed = isCopy ? Promise<Done>() : waitAtMost(PATIENCE, RenewItemData(session, id));
    co_await thunks::FetchDataWithErrorToasts(session.store, thunks::ApiFetchEconomyCurrency(session));
    co_await renewed;
    if (!isCopy) offer = offeredNow(session.state(), id);
  }
  if (!turn.isCurrent() || getCurrentPage(session.state()) != page) co_return Done{};  // nobody waits for it any more
  if (!offer) {
    const bool isOwned = session.state()[slices::CatalogItems].get(id)->isOwned;
    thunks::SetPurchaseErrorToast(session.store, isOwned ? PurchaseErrors::AlreadyOwn : PurchaseErrors::NotForSale);
    co_return Done{};
  }
  session.dispatch(isEnough() ? actions::SetCentralOverlay{OverlayType::PurchaseCatalogItem, offer}
                              : actions::SetCentralOverlay{OverlayType::InsufficentTokkaPrompt});
  co_return Done{};
}

Shared<Offer> offerOf(const kelta::State& state, const ItemId& id) {
  const Shared<CatalogItem> item = state[slices::CatalogItems].get(id);
  if (item && item->isResellable()) {
    const Shared<Resale> resale = state[slices::Resales].get(AssetId(id.id));
    return resale && !resale->sellers.empty() ? offerOf(id, resale->sellers.front()) : nullptr;
  }
  if (!item || !item->price || !item->isPurchasable) return nullptr;
  Offer offer;
  offer.item = id;
  offer.price = *item->price;
  offer.sellerId = item->sellerId;
  offer.sellerName = item->creator.name;
  return share(std::move(offer));
}

Shared<Offer> offerOf(const ItemId& item, const AssetCopy& copy) {
  if (!copy.price) return nullptr;
  Offer offer;
  offer.item = item;
  offer.price = *copy.price;
  offer.sellerId = copy.ownerId;
  offer.sellerName = copy.ownerName;
  offer.userAssetId = copy.userAssetId;
  return share(std::move(offer));
}

}  // namespace avatar
