#include "common/catalog/thunks.h"

#include "common/catalog/actions.h"
#include "common/catalog/requests.h"
#include "common/catalog/slices.h"
#include "packages/kelta/Store.h"

namespace {

Promise<Done> fetchBundleInfo(Session& session, BundleId bundleId) {
  const Shared<CatalogItem> known = session.state()[slices::CatalogItems].get(bundleId);
  if (known && known->content) co_return Done{};
  const Json bundles = co_await requests::FetchBundles(session.networking, {bundleId});
  for (const Json& bundle : bundles.items())
    thunks::LearnItems(session.store, ItemSource::BundleContent, bundle["items"]);
  thunks::LearnItems(session.store, ItemSource::BundleDetails, bundles);
  co_return Done{};
}

}  // namespace

void thunks::LearnItems(kelta::Store& store, ItemSource source, const Json& entries, std::optional<AssetType> type) {
  const kelta::State state = store.state();
  const auto& known = state[slices::CatalogItems];
  immo::Map<ItemId, Shared<CatalogItem>> changed;
  for (const Json& entry : entries.items()) {
    const auto id = itemIdIn(source, entry);
    if (!id) continue;
    const Shared<CatalogItem> before = changed.contains(*id) ? changed.get(*id) : known.get(*id);
    CatalogItem item = before ? *before : CatalogItem();
    item.id = *id;
    if (type) item.assetType = type;
    item.learn(source, entry);
    if (!before || item != *before) changed = changed.set(*id, share(std::move(item)));
  }
  if (!changed.empty()) store.dispatch(actions::SetCatalogItems{changed});
}

void thunks::ChangeItem(kelta::Store& store, const ItemId& id, const std::function<void(CatalogItem&)>& change) {
  const Shared<CatalogItem> before = store.state()[slices::CatalogItems].get(id);
  CatalogItem item = before ? *before : CatalogItem{.id = id};
  change(item);
  if (!before || item != *before) store.dispatch(actions::SetCatalogItems{{{id, share(std::move(item))}}});
}

const Fetch<Done(Session&, BundleId)> thunks::FetchBundleInfo{"catalog.itemapi.bundlesinfo.", fetchBundleInfo};
