#pragma once

#include <string_view>

#include "avatar/pages/Category.h"
#include "common/reports/events.h"

// What people do with their avatar and in the catalog, as the analytics name it, together with where they are.
namespace avatar::reports {

using events::Stream;

void equipAsset(const kelta::State& state, Stream stream, AssetType type, const AssetId& assetId);
void unequipAsset(const kelta::State& state, Stream stream, AssetType type, const AssetId& assetId);
void setScales(const kelta::State& state, Stream stream, const Scales& now, const Scales& before);  // those that differ
void setHeadSize(const kelta::State& state, Stream stream, double head);  // at each step of the redesigned slider
void toggleAvatarType(const kelta::State& state, Stream stream, RigType type);
void setBodyColors(const kelta::State& state, Stream stream, const BodyColors& colors);
void clickNavigationTab(const kelta::State& state, Stream stream, PageTable table);
void clickShopForMore(const kelta::State& state, Stream stream);

// A card of the catalog was tapped, or seen. `rank` counts from 1 in its list.
enum class CardContext { Catalog, AvatarEditorRecommendedItem, ItemDetailsRecommendedItem };
void clickCatalogItem(const kelta::State& state, Stream stream, CardContext context, const ItemId& item, int rank,
                      int itemsPerPage);
void setItemImpression(const kelta::State& state, Stream stream, CardContext context, const ItemId& item, int rank,
                       int itemsPerPage);

}  // namespace avatar::reports
