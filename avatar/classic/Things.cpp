#include "avatar/classic/Things.h"

#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/thunks.h"
#include "common/catalog/slices.h"
#include "common/configuration/Features.h"
#include "common/session/Session.h"

namespace avatar {

namespace {

template <class Id>
void read(const Shared<Owned<Id>>& owned, ItemType type, Things& things) {
  if (!owned) return;
  for (const Id& id : owned->ids) things.items.emplace_back(type, id);
  things.hasMore = !owned->next.isAtEnd();
  things.status = RetrievalStatus::Done;
}

std::optional<AssetType> kindOf(const kelta::State& state, const ItemId& item) {
  const Shared<CatalogItem> known = state[slices::CatalogItems].get(item);
  return known ? known->assetType : std::nullopt;
}

}  // namespace

Things Things::of(const kelta::State& state, PagePlace place) {
  Things things;
  things.lost = state[slices::LostAssets];
  const Category& category = categoryAt(PageTable::Classic, place);
  const Shared<avatar::Avatar> avatar = state[slices::Avatar];
  if (avatar) {
    for (const AssetId& id : allOf(*avatar->worn)) things.worn.emplace(id);
  }
  if (category.type == PageType::CurrentlyWearing) {
    things.items.assign(things.worn.begin(), things.worn.end());
    things.status = avatar ? RetrievalStatus::Done : thunks::GetAvatarData.GetFetchingStatus(state);
    return things;
  }
  if (avatar) {
    const auto emote = avatar->emotes->find(openEmoteSlot(state));
    if (emote != avatar->emotes->end()) things.worn.emplace(emote->second);
  }
  if (category.type == PageType::RecentAll) {
    for (const AssetId& id : state[slices::RecentItems]) things.items.emplace_back(id);
    things.status = thunks::GetRecentItems.GetFetchingStatus(state);
  } else if (category.type == PageType::Costumes) {
    things.status = thunks::GetUserOutfits.GetFetchingStatus(state, *category.costumes);
    read(state[slices::OwnedOutfits].get(*category.costumes), ItemType::UserOutfit, things);
    for (const ItemId& item : things.items) {
      const Shared<Outfit> outfit = state[slices::Outfits].get(OutfitId(item.id));
      if (avatar && outfit && isWearing(*avatar, *outfit, EditorRules::of(Editor::Classic))) things.worn.insert(item);
    }
  } else if (category.assetType) {
    things.status = thunks::GetUserInventory.GetFetchingStatus(state, *category.assetType);
    read(state[slices::OwnedAssets].get(*category.assetType), ItemType::Asset, things);
  }
  return things;
}

Promise<Done> thunks::FetchThings(Session& session, PagePlace place) {
  const Category& shown = categoryAt(PageTable::Classic, place);
  if (shown.type == PageType::CurrentlyWearing) return GetAvatarData(session);
  if (shown.type == PageType::RecentAll) return GetRecentItems(session);
  if (shown.type == PageType::Costumes) return GetUserOutfits(session, *shown.costumes);
  return shown.assetType ? GetUserInventory(session, *shown.assetType) : Promise<Done>();
}

void thunks::ToggleThing(Session& session, events::Stream stream, PagePlace place, const ItemId& item) {
  if (item.type == ItemType::UserOutfit) return (void)EquipOutfit(session, OutfitId(item.id));
  const kelta::State state = session.state();
  const std::optional<AssetType> listed = categoryAt(PageTable::Classic, place).assetType;
  const std::optional<AssetType> kind = listed ? listed : kindOf(state, item);
  if (!kind) return;  // nobody has told yet what it is
  const auto report = Things::of(state, place).worn.contains(item) ? reports::unequipAsset : reports::equipAsset;
  ToggleEquipAsset(session.store, *kind, AssetId(item.id), openEmoteSlot(state));
  report(state, stream, *kind, AssetId(item.id));
}

const std::vector<ItemId>& SteadyThings::follow(PagePlace place, const Things& now) {
  const PageType type = categoryAt(PageTable::Classic, place).type;
  const bool isWorn = type == PageType::CurrentlyWearing && flags::AvatarEditorCurrentlyWearingPersistenceLogic2();
  const bool isSame = type == PageType::RecentAll &&
                      std::set(_shown.begin(), _shown.end()) == std::set(now.items.begin(), now.items.end());
  if (_shown.empty() || !(isWorn || isSame)) _shown = now.items;
  std::erase_if(_shown, [&now](const ItemId& item) { return isLost(now.lost, item); });
  return _shown;
}

}  // namespace avatar
