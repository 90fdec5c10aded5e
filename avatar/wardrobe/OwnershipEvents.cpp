#include "avatar/wardrobe/OwnershipEvents.h"

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/catalog/thunks.h"
#include "common/events/KivoraEventReceiver.h"

namespace avatar {

OwnershipEvents::OwnershipEvents(Session& session) : _session(session) {
  keep(observeEvent("AvatarAssetOwnershipNotifications",
                    [this](const Json& detail, const std::string&) { followAssets(detail); }));
  keep(observeEvent("AvatarOutfitOwnershipNotifications",
                    [this](const Json& detail, const std::string&) { followOutfits(detail); }));
}

void OwnershipEvents::followAssets(const Json& detail) {
  const auto number = detail["AssetTypeId"].integer();
  const auto id = detail["AssetId"].id();
  if (!number || !id) return;
  const auto type = static_cast<AssetType>(*number);
  if (detail["Type"].text() == "Grant") {
    _session.dispatch(actions::GrantAsset{type, *id});
    (void)thunks::FetchItemData(_session, AssetId(*id));
  }
  if (detail["Type"].text() == "Revoke") _session.dispatch(actions::RevokeAsset{type, *id});
}

void OwnershipEvents::followOutfits(const Json& detail) {
  const auto id = detail["UserOutfitId"].id();
  if (!id) return;
  const auto type = detail["Type"].text();
  if (type == "Grant") _session.dispatch(actions::GrantOutfit{*id});
  if (type == "Grant" || type == "Update") (void)thunks::RefreshOutfit(_session, *id);
  if (type == "Revoke") _session.dispatch(actions::RevokeOutfit{*id});
}

}  // namespace avatar
