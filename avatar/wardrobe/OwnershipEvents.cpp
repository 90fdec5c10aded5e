#include "avatar/wardrobe/OwnershipEvents.h"

#include <algorithm>
#include <ranges>

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/requests.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/catalog/thunks.h"
#include "common/events/ConnectionState.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/http/askAnew.h"
#include "engine/waitAtMost.h"

namespace avatar {

namespace {

// Addresses are made of it.
std::optional<std::string> idIn(const Json& id) {
  const auto text = id.id();
  return text && toNumber<std::int64_t>(*text) ? text : std::nullopt;
}

void own(const Session& session, const AssetId& asset, bool isOwned) {
  thunks::ChangeItem(session.store, asset, [=](CatalogItem& item) { item.isOwned = isOwned; });
}

void takeIn(const Session& session, AssetType type, const AssetId& asset) {
  session.dispatch(actions::GrantAsset{type, asset});
  own(session, asset, true);
}

// Its details say which list it belongs to. One without them can still be found.
Promise<Done> takeIn(Session& session, OutfitId id) {
  co_await thunks::RefreshOutfit(session, id).outcome();
  const Shared<Outfit> outfit = session.state()[slices::Outfits].get(id);
  session.dispatch(actions::GrantOutfit{id, outfit && !outfit->isEditable});
  co_return Done{};
}

// The services list the newest first.
Promise<Done> takeInNew(Session& session, AssetType type) {
  const auto page = co_await requests::GetUserInventory(session.networking, session.userId(), type, "");
  thunks::LearnItems(session.store, ItemSource::Inventory, page.assets, type);
  for (const Json& entry : page.assets.items() | std::views::reverse) {
    if (const auto id = idIn(entry["assetId"])) takeIn(session, type, *id);
  }
  co_return Done{};
}

Promise<Done> takeInNew(Session& session, CostumeList list) {
  const Json page = co_await requests::GetUserOutfits(session.networking, session.userId(), list, 1);
  const Shared<Owned<OutfitId>> known = session.state()[slices::OwnedOutfits].get(list);
  for (const Json& entry : page["data"].items() | std::views::reverse) {
    const auto id = idIn(entry["id"]);
    if (id && std::ranges::find(known->ids, *id) == known->ids.end()) co_await takeIn(session, OutfitId(*id));
  }
  co_return Done{};
}

// For the lists that have been opened, one after the other unless one takes long. After the next break another turn
// asks for all of them.
Promise<Done> catchUp(Session& session, Newest::Turn turn) {
  constexpr double PATIENCE = 2;
  const auto ask = [&session, turn](auto list) {
    const auto fetch = [&session, list] { return takeInNew(session, list); };
    return waitAtMost(PATIENCE, insist(session, fetch, turn));
  };
  const kelta::State before = session.state();
  for (const auto& [type, assets] : before[slices::OwnedAssets]) {
    if (assets->isLoaded()) co_await ask(type);
  }
  for (const auto& [list, outfits] : before[slices::OwnedOutfits]) {
    if (outfits->isLoaded()) co_await ask(list);
  }
  co_return Done{};
}

}  // namespace

OwnershipEvents::OwnershipEvents(Session& session) : _session(session) {
  listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) {
    const bool isConnectedAgain = now[slices::ConnectionState] && !before[slices::ConnectionState];
    if (isConnectedAgain) (void)catchUp(_session, _breaks.begin());
  });
  keep(observeEvent("AvatarAssetOwnershipNotifications",
                    [this](const Json& detail, const std::string&) { followAssets(detail); }));
  keep(observeEvent("AvatarOutfitOwnershipNotifications",
                    [this](const Json& detail, const std::string&) { followOutfits(detail); }));
}

void OwnershipEvents::followAssets(const Json& detail) {
  const auto number = toNumber<int>(detail["AssetTypeId"].id().value_or(""));
  const auto id = idIn(detail["AssetId"]);
  if (!number || !id) return;
  const auto type = static_cast<AssetType>(*number);
  if (detail["Type"].text() == "Grant") {
    takeIn(_session, type, *id);
    (void)thunks::FetchItemData(_session, AssetId(*id));
  }
  if (detail["Type"].text() == "Revoke") {
    _session.dispatch(actions::RevokeAsset{type, *id});
    own(_session, *id, false);
  }
}

void OwnershipEvents::followOutfits(const Json& detail) {
  const auto id = idIn(detail["UserOutfitId"]);
  if (!id) return;
  const auto type = detail["Type"].text();
  if (type == "Grant") (void)takeIn(_session, OutfitId(*id));
  if (type == "Update") (void)thunks::RefreshOutfit(_session, *id);
  if (type == "Revoke") _session.dispatch(actions::RevokeOutfit{*id});
}

}  // namespace avatar
