#include "avatar/pages/reports.h"

#include <cmath>

#include "avatar/pages/slices.h"
#include "base/Text.h"
#include "common/account/slices.h"
#include "common/catalog/slices.h"
#include "common/navigation/slices.h"

namespace avatar {

namespace {

events::OptionalWord feature() {
  return runningTable() == PageTable::Redesigned ? events::OptionalWord(events::AVATAR_FEATURE) : std::nullopt;
}

void changed(const kelta::State& state, events::Stream stream, std::string_view context, std::string_view property,
             std::string_view value) {
  const PagePlace place = openPlace(state, runningTable());
  events::AvatarEvents::PropertyChanged(stream, context, property, value, place.category, place.tab, feature());
}

// Of the open category and its tab; "" for none.
std::pair<std::string, std::string> openNames(const kelta::State& state, PageTable table) {
  const PagePlace place = openPlace(state, table);
  const Category& category = categoryAt(table, {place.category});
  const Category& tab = categoryAt(table, place);
  return {category.name, &tab == &category ? "" : tab.name};
}

std::string nameOf(AssetType type) {
  const std::string_view name = toText(type);
  return name.empty() ? "UnknownAssetTypeId: " + std::to_string(static_cast<int>(type)) : std::string(name);
}

std::string kindOf(const kelta::State& state, const ItemId& item) {
  const Shared<CatalogItem> known = state[slices::CatalogItems].get(item);
  return known ? known->subType() : "";
}

std::string rounded(double value, const ScaleRule& rule) {
  return numberText(std::floor((value + rule.increment / 2) / rule.increment) * rule.increment);
}

using CardEvent = decltype(events::CatalogEvents::Referral);

void reportCard(CardEvent send, const kelta::State& state, events::Stream stream, reports::CardContext context,
                const ItemId& item, int rank, int itemsPerPage) {
  static constexpr std::string_view CONTEXTS[] = {"Catalog", "AvatarEditorRecommendedItem",
                                                  "ItemDetailsRecommendedItem"};
  events::CatalogEvents::Listed place{.page = (rank + itemsPerPage - 1) / itemsPerPage, .rank = rank};
  std::string kind;
  if (context != reports::CardContext::ItemDetailsRecommendedItem) {
    std::tie(place.category, place.tab) = openNames(state, PageTable::Catalog);
    const PageInfo& page = getCurrentPage(state);
    const Shared<CatalogList> found =
        page.name == AppPage::SearchPage ? state[slices::CatalogLists].get(page.detail) : nullptr;
    if (found) place.keyword = found->keyword;
    kind = kindOf(state, item);
  }
  send(stream, CONTEXTS[static_cast<int>(context)], place, item.id, toText(item.type),
       kind.empty() ? std::nullopt : events::OptionalWord(kind));
}

}  // namespace

void reports::equipAsset(const kelta::State& state, Stream stream, AssetType type, const AssetId& assetId) {
  if (type == AssetType::Emote)
    events::AvatarEvents::EquippedEmote(stream, state[slices::LocalUserId], assetId, openEmoteSlot(state), feature());
  changed(state, stream, "EquipAsset", nameOf(type), assetId);
}

void reports::unequipAsset(const kelta::State& state, Stream stream, AssetType type, const AssetId& assetId) {
  changed(state, stream, "UnequipAsset", nameOf(type), assetId);
}

void reports::setScales(const kelta::State& state, Stream stream, const Scales& now, const Scales& before) {
  const AvatarRules& rules = *state[slices::AvatarRules];
  const auto report = [&](const char* name, double Scales::*scale, const ScaleRule& rule) {
    if (now.*scale != before.*scale) changed(state, stream, std::string("Set") + name, name, rounded(now.*scale, rule));
  };
  report("BodyType", &Scales::bodyType, rules.bodyType);
  report("Proportion", &Scales::proportion, rules.proportion);
  report("Height", &Scales::height, rules.height);
  report("Width", &Scales::width, rules.width);
  report("HeadSize", &Scales::head, rules.head);
}

void reports::setHeadSize(const kelta::State& state, Stream stream, double head) {
  changed(state, stream, "SetHeadSize", "HeadSize", numberText(head));
}

void reports::toggleAvatarType(const kelta::State& state, Stream stream, RigType type) {
  changed(state, stream, "SetAvatarType", "AvatarType", toText(type));
}

void reports::setBodyColors(const kelta::State& state, Stream stream, const BodyColors& colors) {
  const int one = colors.head;
  const bool isOne = colors == BodyColors{one, one, one, one, one, one};
  changed(state, stream, "SetBodyColors", "BodyColors", isOne ? std::to_string(one) : "mixed");
}

void reports::clickNavigationTab(const kelta::State& state, Stream stream, PageTable table) {
  const auto [category, tab] = openNames(state, table);
  if (table == PageTable::Catalog) return events::CatalogEvents::NavigationTab(stream, category, tab);
  events::AvatarEvents::NavigationTab(stream, category, tab);
}

void reports::clickShopForMore(const kelta::State& state, Stream stream) {
  const auto [category, tab] = openNames(state, PageTable::Redesigned);
  events::AvatarEvents::ShopForMore(stream, category, tab);
}

void reports::clickCatalogItem(const kelta::State& state, Stream stream, CardContext context, const ItemId& item,
                               int rank, int itemsPerPage) {
  reportCard(events::CatalogEvents::Referral, state, stream, context, item, rank, itemsPerPage);
}

void reports::setItemImpression(const kelta::State& state, Stream stream, CardContext context, const ItemId& item,
                                int rank, int itemsPerPage) {
  reportCard(events::CatalogEvents::Impression, state, stream, context, item, rank, itemsPerPage);
}

}  // namespace avatar
