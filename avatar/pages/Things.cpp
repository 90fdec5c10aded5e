#include "avatar/pages/Things.h"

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
void read(const Shared<Owned<Id>>& owned, ItemType type, RetrievalStatus status, Things& things) {
  things.status = owned && owned->isLoaded() ? RetrievalStatus::Done : status;
  if (!owned) return;
  for (const Id& id : owned->ids) things.items.emplace_back(type, id);
  things.hasMore = !owned->next.isAtEnd();
}

std::vector<ItemId> wornCostumes(const kelta::State& state, std::vector<ItemId> costumes) {
  const EditorRules rules = EditorRules::of(runningEditor());
  std::erase_if(costumes, [&](const ItemId& item) {
    const Shared<Outfit> outfit = state[slices::Outfits].get(OutfitId(item.id));
    return !outfit || !isWearing(*state[slices::Avatar], *outfit, rules);
  });
  return costumes;
}

std::vector<ItemId> wornThings(const kelta::State& state, const Category& category) {
  const Avatar& avatar = *state[slices::Avatar];
  const auto lists = [&category](AssetType type) { return category.assetType.value_or(type) == type; };
  std::vector<ItemId> worn;
  for (const auto& [type, ids] : *avatar.worn) {
    if (lists(type)) worn.insert(worn.end(), ids.begin(), ids.end());
  }
  const auto emote = avatar.emotes->find(openEmoteSlot(state));
  if (lists(AssetType::Emote) && category.type != PageType::CurrentlyWearing && emote != avatar.emotes->end())
    worn.emplace_back(emote->second);
  return worn;
}

std::optional<AssetType> typeOf(const kelta::State& state, const ItemId& item) {
  const Shared<CatalogItem> known = state[slices::CatalogItems].get(item);
  return known ? known->assetType : std::nullopt;
}

}  // namespace

Things Things::of(const kelta::State& state, PagePlace place) {
  const Category& category = categoryAt(runningTable(), place);
  const bool hasAvatar = state[slices::Avatar] != nullptr;
  Things things;
  things.lost = state[slices::LostAssets];
  if (hasAvatar && !category.costumes) things.worn = wornThings(state, category);
  if (category.type == PageType::CurrentlyWearing) {
    things.items = things.worn;
    things.status = hasAvatar ? RetrievalStatus::Done : thunks::GetAvatarData.GetFetchingStatus(state);
  } else if (category.type == PageType::RecentAll) {
    for (const AssetId& id : state[slices::RecentItems]) things.items.emplace_back(id);
    things.status = thunks::GetRecentItems.GetFetchingStatus(state);
  } else if (category.costumes) {
    read(state[slices::OwnedOutfits].get(*category.costumes), ItemType::UserOutfit,
         thunks::GetUserOutfits.GetFetchingStatus(state, *category.costumes), things);
    if (hasAvatar) things.worn = wornCostumes(state, things.items);
  } else if (category.assetType) {
    read(state[slices::OwnedAssets].get(*category.assetType), ItemType::Asset,
         thunks::GetUserInventory.GetFetchingStatus(state, *category.assetType), things);
  }
  return things;
}

Promise<Done> thunks::FetchThings(Session& session, PagePlace place) {
  const Category& shown = categoryAt(runningTable(), place);
  if (shown.type == PageType::CurrentlyWearing) return GetAvatarData(session);
  if (shown.type == PageType::RecentAll) return GetRecentItems(session);
  if (shown.costumes) return GetUserOutfits(session, *shown.costumes);
  return shown.assetType ? GetUserInventory(session, *shown.assetType) : Promise<Done>();
}

void thunks::ToggleThing(Session& session, events::Stream stream, PagePlace place, const ItemId& item) {
  if (item.type == ItemType::UserOutfit) return (void)EquipOutfit(session, OutfitId(item.id));
  const kelta::State state = session.state();
  const std::optional<AssetType> listed = categoryAt(runningTable(), place).assetType;
  const std::optional<AssetType> kind = listed ? listed : typeOf(state, item);
  if (!kind) return;  // nobody has told yet what it is
  const auto report = Things::of(state, place).isWorn(item) ? reports::unequipAsset : reports::equipAsset;
  ToggleEquipAsset(session.store, *kind, AssetId(item.id), openEmoteSlot(state));
  report(state, stream, *kind, AssetId(item.id));
}

const std::vector<ItemId>& SteadyThings::follow(PagePlace place, const Things& now) {
  const PageType type = categoryAt(runningTable(), place).type;
  const bool isWorn = type == PageType::CurrentlyWearing && flags::AvatarEditorCurrentlyWearingPersistenceLogic2();
  const bool isSame = type == PageType::RecentAll &&
                      std::set(_shown.begin(), _shown.end()) == std::set(now.items.begin(), now.items.end());
  if (_shown.empty() || !(isWorn || isSame)) _shown = now.items;
  std::erase_if(_shown, [&now](const ItemId& item) { return isLost(now.lost, item); });
  return _shown;
}

}  // namespace avatar
