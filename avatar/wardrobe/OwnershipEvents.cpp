#include "avatar/wardrobe/OwnershipEvents.h"

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/catalog/thunks.h"
#include "common/events/KivoraEventReceiver.h"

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

// Its details say which list it belongs to. One without them can still be found.
Promise<Done> takeIn(Session& session, OutfitId id) {
  co_await thunks::RefreshOutfit(session, id).outcome();
  const Shared<Outfit> outfit = session.state()[slices::Outfits].get(id);
  session.dispatch(actions::GrantOutfit{id, outfit && !outfit->isEditable});
  co_return Done{};
}

}  // namespace

OwnershipEvents::OwnershipEvents(Session& session) : _session(session) {
  keep(observeEvent("AvatarAssetOwnershipNotifications",
                    [this](const Json& detail, const std::string&) { followAssets(detail); }));
  keep(observeEvent("AvatarOutfitOwnershipNotifications",
                    [this](const Json& detail, const std::string&) { followOutfits(detail); }));
}

void OwnershipEvents::followAssets(const Json& detail) {
  const auto number = detail["AssetTypeId"].integer();
  const auto id = idIn(detail["AssetId"]);
  if (!number || !id) return;
  const auto type = static_cast<AssetType>(*number);
  if (detail["Type"].text() == "Grant") {
    _session.dispatch(actions::GrantAsset{type, *id});
    own(_session, *id, true);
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
