#include "common/catalog/thunks.h"

#include <algorithm>

#include "common/analytics/Analytics.h"
#include "common/catalog/actions.h"
#include "common/catalog/requests.h"
#include "common/catalog/slices.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Switch.h"
#include "common/http/doOnce.h"
#include "common/toasts/thunks.h"
#include "engine/Tasks.h"
#include "packages/kelta/Store.h"

namespace {

Shared<CatalogItem> known(const Session& session, const ItemId& item) {
  return session.state()[slices::CatalogItems].get(item);
}

void reportLoadTime(const std::string& series, double begun) {
  Analytics().Diag.reportStats(series, (engine::now() - begun) * 1000);
}

// Who buys or loses the thing meanwhile, here or elsewhere, is not told an older answer.
Promise<Json> fetchDetails(Session& session, ItemId item) {
  const auto isOwned = [&] {
    const Shared<CatalogItem> thing = known(session, item);
    return thing && thing->isOwned;
  };
  try {
    while (true) {
      const bool wasOwned = isOwned();
      Json details = co_await requests::GetItemDetails(session.networking, item);
      if (isOwned() == wasOwned) co_return details;
    }
  } catch (const RequestFailure& failure) {
    const bool isGone = failure.StatusCode == 400 || failure.StatusCode == 404;
    if (isGone) thunks::ChangeItem(session.store, item, [](CatalogItem& thing) { thing.isGone = true; });
    throw;
  }
}

Promise<Done> learnDetails(Session& session, ItemId item) {
  const Json json = co_await fetchDetails(session, item);
  thunks::LearnItems(session.store, ItemSource::BundleContent, json["bundledItems"]);
  thunks::ChangeItem(session.store, item, [&](CatalogItem& thing) { thing.learn(ItemSource::Details, json); });
  co_return Done{};
}

// What nobody sells now may be for sale at the next visit.
bool isSettled(const CatalogItem& item) {
  return item.hasDetails && (item.isOwned || item.isPurchasable || item.isResellable());
}

Promise<Done> fetchItemData(Session& session, ItemId item) {
  const double begun = engine::now();
  const Shared<CatalogItem> before = known(session, item);
  const bool isNew = !before || !isSettled(*before);
  if (isNew) co_await learnDetails(session, item);
  if (item.type == ItemType::Asset && known(session, item)->isResellable()) {
    co_await thunks::FetchAssetResellers(session, item.id, thunks::SellersPage::First);
  } else if (isNew) {
    reportLoadTime(flags::UniAppsPageLoadTimeItemDetails(), begun);
  }
  co_return Done{};
}

Promise<Done> renewItemData(Session& session, ItemId item) {
  co_await learnDetails(session, item);
  co_return co_await thunks::FetchItemData(session, item);  // who sells it, if users do by now
}

Promise<Done> fetchBundleInfo(Session& session, BundleId bundleId) {
  const Shared<CatalogItem> bundle = known(session, bundleId);
  if (bundle && bundle->content) co_return Done{};
  const Json bundles = co_await requests::FetchBundles(session.networking, {bundleId});
  for (const Json& entry : bundles.items())
    thunks::LearnItems(session.store, ItemSource::BundleContent, entry["items"]);
  thunks::LearnItems(session.store, ItemSource::BundleDetails, bundles);
  co_return Done{};
}

std::vector<ItemId> learn(Session& session, ItemSource source, const Json& entries) {
  thunks::LearnItems(session.store, source, entries);
  std::vector<ItemId> items;
  for (const Json& entry : entries.items()) {
    if (const auto id = itemIdIn(source, entry)) items.push_back(*id);
  }
  return items;
}

Promise<Done> getRecommendations(Session& session, ItemId item) {
  const Shared<CatalogItem> thing = known(session, item);
  if (thing && thing->recommended) co_return Done{};
  const bool isBundle = item.type == ItemType::Bundle;
  if (!isBundle && (!thing || !thing->assetType)) throw Failure("Nobody knows what kind of thing this is");
  const Json page = isBundle ? co_await requests::GetRecommendedBundles(session.networking, item.id)
                             : co_await requests::GetRecommendedAssets(session.networking, item.id, *thing->assetType);
  std::vector<ItemId> items =
      learn(session, isBundle ? ItemSource::RecommendedBundle : ItemSource::RecommendedAsset, page["data"]);
  thunks::ChangeItem(session.store, item, [&](CatalogItem& changed) { changed.recommended = std::move(items); });
  co_return Done{};
}

std::string favoriteKey(const ItemId& item) { return "CatalogFavorite" + item.text(); }

Promise<Done> getFavorite(Session& session, ItemId item) {
  const SwitchesBefore before;
  const bool isFavorited = co_await requests::GetFavorite(session.networking, session.userId(), item);
  session.dispatch(actions::SetCatalogFavorite{item, before.isOn(favoriteKey(item), isFavorited)});
  co_return Done{};
}

void append(Session& session, const std::string& list, const Json& page) {
  const std::vector<ItemId> items = learn(session, ItemSource::Listing, page["data"]);
  const Shared<CatalogList> before = session.state()[slices::CatalogLists].get(list);
  const bool isFirst = !before || before->isOutdated || before->items.empty();
  CatalogList content = isFirst ? CatalogList{.begun = engine::now()} : *before;
  if (before) content.keyword = before->keyword;
  if (const std::string said = textIfAny(page, "keyword"); !said.empty()) content.keyword = said;
  const std::size_t count = content.items.size();
  for (const ItemId& item : items) {  // what sells well may have come up meanwhile
    if (std::ranges::find(content.items, item) == content.items.end()) content.items.push_back(item);
  }
  content.next = (before ? before->next : PageCursor())
                     .after(page["nextPageCursor"].id().value_or(""), content.items.size() > count);
  session.dispatch(actions::SetCatalogList{list, share(std::move(content))});
}

Promise<Done> fetchCatalogSort(Session& session, std::string list, std::string category, std::string subcategory) {
  const double begun = engine::now();
  const Shared<CatalogList> before = session.state()[slices::CatalogLists].get(list);
  const PageCursor at = before ? before->next : PageCursor();
  if (at.isAtEnd()) co_return Done{};
  const Json page = co_await requests::GetItemsInSort(session.networking, category, subcategory, at.text());
  reportLoadTime(flags::UniAppsDiagPageLoadTimeCatalog(), begun);
  append(session, list, page);
  co_return Done{};
}

Promise<Done> fetchCatalogSearch(Session& session, std::string searchUuid) {
  const Shared<CatalogList> before = session.state()[slices::CatalogLists].get(searchUuid);
  if (!before || before->next.isAtEnd()) co_return Done{};
  const Json page = co_await requests::SearchCatalog(session.networking, before->keyword, before->next.text());
  if (session.state()[slices::CatalogLists].contains(searchUuid)) append(session, searchUuid, page);
  co_return Done{};
}

Resale resaleOf(const Session& session, const AssetId& assetId) {
  const Shared<Resale> resale = session.state()[slices::Resales].get(assetId);
  return resale ? *resale : Resale();
}

Promise<Done> fetchSellers(Session& session, AssetId assetId, thunks::SellersPage which) {
  const bool isNext = which == thunks::SellersPage::Next;
  PageCursor at = isNext ? resaleOf(session, assetId).moreSellers : PageCursor();
  if (at.isAtEnd()) co_return Done{};
  std::vector<AssetCopy> others;  // a page may hold the user's own copies alone
  std::optional<double> lowest;   // where nobody else sells, the user's own price
  do {
    const requests::Sellers page = co_await requests::FetchAssetResellers(session.networking, assetId, at.text());
    if (!lowest && !page.copies.empty()) lowest = page.copies.front().price;
    std::ranges::copy_if(page.copies, std::back_inserter(others),
                         [&](const AssetCopy& copy) { return copy.ownerId != session.userId(); });
    at = at.after(page.copies.empty() ? "" : page.next, !others.empty());
  } while (others.empty() && !at.isAtEnd());
  Resale resale = resaleOf(session, assetId);
  if (!isNext) resale.sellers.clear();
  for (const AssetCopy& copy : others) {
    const bool isNew =  // one that got dearer meanwhile comes again
        std::ranges::find(resale.sellers, copy.userAssetId, &AssetCopy::userAssetId) == resale.sellers.end();
    if (isNew) resale.sellers.push_back(copy);
  }
  resale.moreSellers = at;
  if (!isNext) {
    if (!others.empty()) lowest = others.front().price;
    thunks::ChangeItem(session.store, assetId, [&](CatalogItem& thing) { thing.lowestPrice = lowest; });
  }
  session.dispatch(actions::SetResale{assetId, share(std::move(resale))});
  co_return Done{};
}

Promise<Done> fetchSellPageData(Session& session, AssetId assetId) {
  while (true) {
    const std::vector<AssetCopy> before = resaleOf(session, assetId).own;
    std::vector<AssetCopy> copies = co_await requests::FetchSellPageData(session.networking, assetId, session.userId());
    Resale resale = resaleOf(session, assetId);
    if (resale.own != before) continue;  // a price has changed since, and this may have been said before
    resale.own = std::move(copies);
    session.dispatch(actions::SetResale{assetId, share(std::move(resale))});
    co_return Done{};
  }
}

Promise<Done> fetchResaleData(Session& session, AssetId assetId) {
  const Shared<CatalogItem> thing = known(session, assetId);
  if (thing && thing->sales) co_return Done{};
  const CatalogItem::Sales sales = co_await requests::FetchAssetResaleData(session.networking, assetId);
  thunks::ChangeItem(session.store, assetId, [&](CatalogItem& changed) { changed.sales = sales; });
  co_return Done{};
}

Promise<Done> getMarketplaceFee(Session& session) {
  session.dispatch(actions::SetMarketplaceFee{co_await requests::GetMarketplaceFee(session.networking)});
  co_return Done{};
}

void setPrice(Session& session, const AssetId& assetId, const std::string& userAssetId, std::optional<double> price) {
  Resale resale = resaleOf(session, assetId);
  const auto copy = std::ranges::find(resale.own, userAssetId, &AssetCopy::userAssetId);
  if (copy == resale.own.end()) return;
  copy->price = price;
  std::rotate(copy, copy + 1, resale.own.end());
  session.dispatch(actions::SetResale{assetId, share(std::move(resale))});
}

Promise<Done> askForOwnCopies(Session& session, AssetId assetId) {
  return askAnew(session, thunks::FetchSellPageData.GetFetchingStatus(session.state(), assetId),
                 [&session, assetId] { return thunks::FetchSellPageData(session, assetId); });
}

Promise<bool> isOfferedAt(Session& session, AssetId assetId, std::string userAssetId, std::optional<double> price) {
  co_await askForOwnCopies(session, assetId);
  const Resale resale = resaleOf(session, assetId);
  const auto copy = std::ranges::find(resale.own, userAssetId, &AssetCopy::userAssetId);
  co_return copy != resale.own.end() && copy->price == price;
}

Promise<Done> changeSale(Session& session, std::string userAssetId, AssetId assetId, std::optional<double> price) {
  const auto isDone = [=, &session] { return isOfferedAt(session, assetId, userAssetId, price); };
  try {
    co_await doOnce(session, requests::SetResalePrice(session.networking, assetId, userAssetId, price), Done(), isDone);
  } catch (const Failure& failure) {
    thunks::SetNetworkingErrorToast(session.store, failure);
    (void)askForOwnCopies(session, assetId);  // it may have been sold
    throw;
  }
  setPrice(session, assetId, userAssetId, price);
  const bool isConfirmation = !price || flags::GetFFlagUniCatalogFixRemoveSellToastIcon();
  thunks::ShowToast(
      session.store,
      {.toastType = isConfirmation ? ToastType::SuccessConfirmation : ToastType::PurchaseMessage,
       .toastMessage = price ? "Feature.Catalog.Label.SellSuccess" : "Feature.Catalog.Heading.ItemRemoved"});
  co_return Done{};
}

}  // namespace

void thunks::LearnItems(kelta::Store& store, ItemSource source, const Json& entries, std::optional<AssetType> type) {
  const kelta::State state = store.state();
  const auto& items = state[slices::CatalogItems];
  immo::Map<ItemId, Shared<CatalogItem>> changed;
  for (const Json& entry : entries.items()) {
    const auto id = itemIdIn(source, entry);
    if (!id) continue;
    const Shared<CatalogItem> before = changed.contains(*id) ? changed.get(*id) : items.get(*id);
    CatalogItem item = before ? *before : CatalogItem();
    item.id = *id;
    if (type) item.assetType = type;
    item.learn(source, entry);
    if (!before || item != *before) changed = changed.set(*id, share(std::move(item)));
  }
  if (!changed.empty()) store.dispatch(actions::SetCatalogItems{changed});
}

bool thunks::RenewCatalogList(kelta::Store& store, const std::string& list) {
  constexpr double MINUTES = 10;
  const Shared<CatalogList> before = store.state()[slices::CatalogLists].get(list);
  if (!before || before->items.empty() || engine::now() - before->begun < MINUTES * 60) return false;
  store.dispatch(actions::SetCatalogList{
      list, share(CatalogList{.items = before->items, .keyword = before->keyword, .isOutdated = true})});
  return true;
}

void thunks::ChangeItem(kelta::Store& store, const ItemId& id, const std::function<void(CatalogItem&)>& change) {
  const Shared<CatalogItem> before = store.state()[slices::CatalogItems].get(id);
  CatalogItem item = before ? *before : CatalogItem{.id = id};
  change(item);
  if (!before || item != *before) store.dispatch(actions::SetCatalogItems{{{id, share(std::move(item))}}});
}

namespace thunks {

const Fetch<Done(Session&, ItemId)> FetchItemData{"uniapp.itemapi.itemDetails.", fetchItemData};
const Fetch<Done(Session&, ItemId)> RenewItemData{"catalog.renewItem.", renewItemData};
const Fetch<Done(Session&, BundleId)> FetchBundleInfo{"catalog.itemapi.bundlesinfo.", fetchBundleInfo};
const Fetch<Done(Session&, ItemId)> GetRecommendations{"catalog.getrecommendeditems.", getRecommendations};
const Fetch<Done(Session&, ItemId)> GetFavorite{"catalog.getFavorite.", getFavorite};
const Fetch<Done(Session&, std::string, std::string, std::string)> FetchCatalogSort{"catalog.sort.", fetchCatalogSort};
const Fetch<Done(Session&, std::string)> FetchCatalogSearch{"catalog.search.", fetchCatalogSearch};
const Fetch<Done(Session&, AssetId, SellersPage)> FetchAssetResellers{"catalog.getResellers.", fetchSellers};
const Fetch<Done(Session&, AssetId)> FetchSellPageData{"catalog.getSellPageData.", fetchSellPageData};
const Fetch<Done(Session&, AssetId)> FetchAssetResaleData{"catalog.getAssetResalesData.", fetchResaleData};
const Fetch<Done(Session&)> GetMarketplaceFee{"catalog.getMarketplaceFee", getMarketplaceFee};
const Fetch<Done(Session&, std::string, AssetId, std::optional<double>)> ChangeSale{"catalog.changeSale.", changeSale};

Promise<Done> SetFavorite(Session& session, ItemId item, bool isFavorited) {
  const auto show = [&session, item](bool isOn) { session.dispatch(actions::SetCatalogFavorite{item, isOn}); };
  const auto send = [&session, item](bool isOn) {
    return requests::SetFavorite(session.networking, session.userId(), item, isOn);
  };
  const auto ask = [&session, item] { return requests::GetFavorite(session.networking, session.userId(), item); };
  const Switch favorite = {.key = favoriteKey(item), .show = show, .send = send, .ask = ask};
  Promise<Done> turned = turn(session, favorite, isFavorited);
  return flags::GetFFlagUniCatalogShowFloodcheckErrorToast() ? FetchDataWithErrorToasts(session.store, turned) : turned;
}

}  // namespace thunks
