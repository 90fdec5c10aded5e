#include <algorithm>

#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/requests.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/catalog/requests.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "packages/loggard/Logging.h"

namespace avatar {

namespace {

using avatar::withChanges;  // of clothes
Emotes withChanges(Emotes emotes, const Emotes& before, const Emotes& now) {
  for (const auto& [slot, id] : before) {
    if (!now.contains(slot)) emotes.erase(slot);
  }
  for (const auto& [slot, id] : now) {
    if (!before.contains(slot) || before.at(slot) != id) emotes[slot] = id;
  }
  return emotes;
}

// What the service tells of a part. It is the same record as before where nothing has changed.
template <class Part>
void merge(Shared<Part>& told, Shared<Part>& shown, const Shared<Part>& present, const Shared<Part>& saved,
           bool wasSaved) {
  if (told == untold<Part>()) {
    told = saved;
  } else if (*told == *present) {
    told = present;
  }
  shown = present == saved ? told : present;  // what is not saved yet stays
  if constexpr (requires { withChanges(*told, *saved, *present); }) {
    const bool isElsewhere = *told != *saved && *told != *present;
    if (wasSaved && present != saved && isElsewhere) shown = share(withChanges(*told, *saved, *present));
  }
}

Promise<Done> loadAvatar(Session& session) {
  const Shared<Avatar> before = session.state()[slices::Avatar], savedBefore = session.state()[slices::SavedAvatar];
  const Json json = co_await requests::GetAvatarData(session.networking);
  Avatar told = Avatar::fromWebApi(session.userId(), json);
  thunks::LearnItems(session.store, ItemSource::Outfit, json["assets"]);
  const kelta::State state = session.state();
  const Shared<Avatar>&present = state[slices::Avatar], &saved = state[slices::SavedAvatar];
  Avatar shown = told;
  if (present && saved) {
    const auto follow = [&](auto part) {
      const auto &now = present.get()->*part, &known = saved.get()->*part;
      if (savedBefore && savedBefore.get()->*part == known)
        return merge(told.*part, shown.*part, now, known, before && before.get()->*part == known);
      told.*part = known;  // the answer may be older than what was saved meanwhile
      shown.*part = now;
    };
    follow(&Avatar::type);
    follow(&Avatar::scales);
    follow(&Avatar::colors);
    follow(&Avatar::worn);
    follow(&Avatar::emotes);
  }
  const Shared<Avatar> avatar = present && shown == *present ? present : share(std::move(shown));
  session.dispatch(actions::ReceivedAvatarData{avatar, share(std::move(told))});
  co_return Done{};
}

Promise<Done> loadRules(Session& session) {
  const Json told = co_await requests::GetAvatarRules(session.networking);
  session.dispatch(actions::SetAvatarRules{share(session.state()[slices::AvatarRules]->after(told))});
  co_return Done{};
}

Promise<Done> refreshOutfit(Session& session, OutfitId outfitId) {
  const Json json = co_await requests::GetOutfit(session.networking, outfitId);
  thunks::LearnItems(session.store, ItemSource::Outfit, json["assets"]);
  session.dispatch(actions::SetOutfitInfo{share(Outfit::fromWebApi(outfitId, json))});
  co_return Done{};
}

Promise<Done> loadOutfit(Session& session, OutfitId outfitId) {
  if (!session.state()[slices::Outfits].contains(outfitId)) co_await refreshOutfit(session, outfitId);
  co_return Done{};
}

template <class Id>
Shared<Owned<Id>> withPage(const Shared<Owned<Id>>& before, const std::vector<Id>& page, std::string next) {
  Owned<Id> list = before ? *before : Owned<Id>();
  const std::size_t known = list.ids.size();
  for (const Id& id : page) {
    if (std::ranges::find(list.ids, id) == list.ids.end()) list.ids.push_back(id);
  }
  list.next = list.next.after(std::move(next), list.ids.size() > known);
  return share(std::move(list));
}

template <class Id>
std::vector<Id> idsIn(const Json& list, std::string_view name) {
  std::vector<Id> ids;
  for (const Json& entry : list.items()) {
    if (const auto id = entry[name].id()) ids.emplace_back(*id);
  }
  return ids;
}

Promise<Done> loadInventory(Session& session, AssetType assetType) {
  const Shared<Owned<AssetId>> before = session.state()[slices::OwnedAssets].get(assetType);
  const PageCursor at = before ? before->next : PageCursor();
  if (at.isAtEnd()) co_return Done{};
  const requests::InventoryPage page =
      co_await requests::GetUserInventory(session.networking, session.userId(), assetType, at.text());
  thunks::LearnItems(session.store, ItemSource::Inventory, page.assets, assetType);
  session.dispatch(actions::SetOwnedAssets{assetType, withPage(session.state()[slices::OwnedAssets].get(assetType),
                                                               idsIn<AssetId>(page.assets, "assetId"), page.next)});
  co_return Done{};
}

Promise<Done> loadOutfits(Session& session, CostumeList list) {
  const Shared<Owned<OutfitId>> before = session.state()[slices::OwnedOutfits].get(list);
  const PageCursor at = before ? before->next : PageCursor();
  if (at.isAtEnd()) co_return Done{};
  const int page = toNumber<int>(at.text()).value_or(1);
  const Json reply = co_await requests::GetUserOutfits(session.networking, session.userId(), list, page);
  if (!reply["data"].isList()) throw JsonError("The avatar service answered no list of costumes");
  const std::vector<OutfitId> ids = idsIn<OutfitId>(reply["data"], "id");
  for (const OutfitId& id : ids) (void)thunks::GetOutfit(session, id);
  const bool coversAll = page * requests::ITEMS_PER_PAGE >= reply["total"].integer().value_or(0);
  const bool isLast = ids.empty() || (flags::GetFFlagAvatarExperienceOutfitRecommendations() && coversAll);
  session.dispatch(actions::SetOwnedOutfits{
      list, withPage(session.state()[slices::OwnedOutfits].get(list), ids, isLast ? "" : std::to_string(page + 1))});
  co_return Done{};
}

Promise<Done> loadRecentItems(Session& session) {
  const Json reply = co_await requests::GetRecentItems(session.networking);
  if (!reply["data"].isList()) throw JsonError("The avatar service answered no list of recent things");
  Json::List assets;
  for (const Json& entry : reply["data"].items()) {
    if (entry["assetType"].isRecord()) assets.push_back(entry);  // the others are costumes
  }
  thunks::LearnItems(session.store, ItemSource::Outfit, assets);
  session.dispatch(actions::SetRecentItems{idsIn<AssetId>(assets, "id")});
  co_return Done{};
}

Promise<Done> loadRecommendedItems(Session& session, AssetType assetType) {
  const Json reply = co_await requests::GetRecommendedItems(session.networking, assetType);
  if (!reply["data"].isList()) throw JsonError("Nothing is recommended, not even nothing");
  thunks::LearnItems(session.store, ItemSource::RecommendedAsset, reply["data"], assetType);
  std::vector<ItemId> items;
  for (const Json& entry : reply["data"].items()) {
    if (const auto id = itemIdIn(ItemSource::RecommendedAsset, entry)) items.push_back(*id);
  }
  session.dispatch(actions::SetRecommendedItems{assetType, std::move(items)});
  co_return Done{};
}

Promise<Done> loadRecommendedBundles(Session& session, BundleType type) {
  constexpr std::size_t MOST = 6;
  const bool isBody = type == BundleType::BodyParts;
  const Json reply = co_await requests::GetItemsInSort(session.networking, isBody ? "BodyParts" : "Featured",
                                                       isBody ? "Bundles" : "AnimationBundles");
  Json::List bundles;
  std::vector<ItemId> items;
  for (const Json& entry : reply["data"].items()) {
    const auto id = itemIdIn(ItemSource::Listing, entry);
    if (!id || id->type != ItemType::Bundle) continue;
    bundles.push_back(entry);
    if (items.size() < MOST) items.push_back(*id);
  }
  thunks::LearnItems(session.store, ItemSource::Listing, bundles);
  if (!items.empty()) session.dispatch(actions::SetRecommendedItems{type, std::move(items)});
  co_return Done{};
}

Promise<Done> warnOfFailure(const char* warning, Promise<Done> load) {
  try {
    co_return co_await load;
  } catch (const Abandoned&) {  // by a log-out
    throw;
  } catch (const Failure& failure) {
    Logging::warn(std::string(warning) + failure.what());
    throw;
  }
}

}  // namespace

const Fetch<Done(Session&)> thunks::GetAvatarData{
    "avatareditor.getavatardata",
    [](Session& session) { return warnOfFailure("WebApi failure in GetAvatarData: ", loadAvatar(session)); }};
const Fetch<Done(Session&)> thunks::GetAvatarRules{
    "avatareditor.getavatarrules",
    [](Session& session) { return warnOfFailure("WebApi failure in GetAvatarRules: ", loadRules(session)); }};
const Fetch<Done(Session&, OutfitId)> thunks::GetOutfit{"avatar.outfit.info.", loadOutfit};
const Fetch<Done(Session&, OutfitId)> thunks::RefreshOutfit{"avatar.outfit.refresh.", refreshOutfit};
const Fetch<Done(Session&)> thunks::GetRecentItems{"avatar.recentItems", loadRecentItems};
const Fetch<Done(Session&, AssetType)> thunks::GetRecommendedItems{"avatar.recommendedItems.", loadRecommendedItems};
const Fetch<Done(Session&, BundleType)> thunks::GetRecommendedBundles{"avatar.recommendedBundles.",
                                                                      loadRecommendedBundles};
const Fetch<Done(Session&, AssetType)> thunks::GetUserInventory{
    "avatar.inventory.", [](Session& session, AssetType type) {
      return warnOfFailure("GetUserInventory thunk failed to fetch user inventory: ", loadInventory(session, type));
    }};
const Fetch<Done(Session&, CostumeList)> thunks::GetUserOutfits{
    "avatar.outfits.", [](Session& session, CostumeList list) {
      return warnOfFailure("WebApi failure in GetUserOutfits. ", loadOutfits(session, list));
    }};

}  // namespace avatar
