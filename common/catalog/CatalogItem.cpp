#include "common/catalog/CatalogItem.h"

#include <algorithm>

#include "base/Json.h"
#include "common/configuration/Features.h"
#include "engine/host/Content.h"

namespace {

void take(std::string& field, const Json& value) {
  if (auto text = value.id()) field = std::move(*text);
}
void take(bool& field, const Json& value) { field = value.boolean().value_or(field); }
void take(std::int64_t& field, const Json& value) { field = value.integer().value_or(field); }
void take(std::optional<double>& field, const Json& value) {
  if (const auto number = value.number()) field = *number;
}

void takeType(CatalogItem& item, const Json& assetType) {
  if (const auto number = assetType.integer()) item.assetType = static_cast<AssetType>(*number);
}
void takeBundleType(CatalogItem& item, const Json& bundleType) {  // some services tell its number
  if (const auto number = bundleType.integer(); number && (*number == 1 || *number == 2)) {
    item.bundleType = *number == 1 ? BundleType::BodyParts : BundleType::AvatarAnimations;
  } else if (const auto type = fromText<BundleType>(bundleType.text().value_or(""))) {
    item.bundleType = *type;
  }
}

void takeContent(CatalogItem& item, const Json& list) {
  if (!list.isList()) return;
  std::vector<ItemId>& content = item.content.emplace();
  for (const Json& entry : list.items()) {
    const auto type = fromText<ItemType>(entry["type"].text().value_or(""));
    const auto id = entry["id"].id();
    if (type && id) content.emplace_back(*type, *id);
  }
}

bool holds(const Json& list, std::string_view word) {
  return std::ranges::any_of(list.items(), [&](const Json& entry) { return entry.text() == word; });
}

void takeFlatCreator(CatalogItem& item, const Json& entry) {
  take(item.creator.id, entry["creatorTargetId"]);
  take(item.creator.name, entry["creatorName"]);
  take(item.creator.type, entry["creatorType"]);
}

void takeListing(CatalogItem& item, const Json& entry) {
  takeType(item, entry["assetType"]);
  takeBundleType(item, entry["bundleType"]);
  takeFlatCreator(item, entry);
  take(item.productId, entry["productId"]);
  take(item.price, entry["price"]);
  take(item.lowestPrice, entry["lowestPrice"]);
  take(item.purchaseCount, entry["purchaseCount"]);
  take(item.favoriteCount, entry["favoriteCount"]);
  if (const Json& genres = entry["genres"]; genres.isList()) {
    item.genres.clear();
    for (const Json& genre : genres.items()) item.genres.push_back(genre.text().value_or(""));
  }
  if (const Json& status = entry["itemStatus"]; status.isList()) {
    item.isNew = holds(status, "New");
    item.isReduced = holds(status, "Sale");
  }
  if (const Json& restrictions = entry["itemRestrictions"]; restrictions.isList()) {
    item.isLimited = holds(restrictions, "Limited");
    item.isLimitedUnique = holds(restrictions, "LimitedUnique");
  }
  const auto units = entry["unitsAvailableForConsumption"].integer();
  if (const auto left = units ? units : entry["numberKivoraHasAvailable"].integer()) item.unitsLeft = *left;
}

void takeDetails(CatalogItem& item, const Json& entry) {
  item.hasDetails = true;
  item.isGone = false;
  takeListing(item, entry);
  takeContent(item, entry["bundledItems"]);
  take(item.isForRent, entry["isForRent"]);
  take(item.isOwned, entry["owned"]);
  take(item.isPurchasable, entry["isPurchasable"]);
  take(item.sellerId, entry["expectedSellerId"]);
}

void takeBundleDetails(CatalogItem& item, const Json& entry) {
  takeBundleType(item, entry["bundleType"]);
  takeContent(item, entry["items"]);
  take(item.creator.id, entry["creator"]["id"]);
  take(item.creator.name, entry["creator"]["name"]);
  take(item.creator.type, entry["creator"]["type"]);
  const Json& product = entry["product"];
  take(item.productId, product["id"]);
  take(item.price, product["priceInTokka"]);
  if (product["isPublicDomain"].boolean() == true && !product["priceInTokka"].number()) item.price = 0;
}

void takeRecommendedAsset(CatalogItem& item, const Json& entry) {
  take(item.name, entry["item"]["name"]);
  take(item.price, entry["item"]["price"]);
  take(item.productId, entry["product"]["id"]);
  if (entry["product"]["isFree"].boolean() == true) item.price = 0;
  take(item.creator.id, entry["creator"]["creatorId"]);
  take(item.creator.name, entry["creator"]["name"]);
  take(item.creator.type, entry["creator"]["type"]);
}

}  // namespace

std::string CatalogItem::subType() const {
  if (assetType) return std::to_string(static_cast<int>(*assetType));
  if (!bundleType) return "";
  if (!flags::IsUniCatalogRedirectOwnedBundleToCorrectCategoryEnabled()) return std::string(toText(*bundleType));
  return *bundleType == BundleType::BodyParts ? "1" : "2";
}

void CatalogItem::learn(ItemSource source, const Json& entry) {
  const bool isRecommendation = source == ItemSource::RecommendedAsset || source == ItemSource::RecommendedBundle;
  if (isRecommendation && hasDetails) return;
  take(name, entry["name"]);
  take(description, entry["description"]);
  switch (source) {
    case ItemSource::Details: return takeDetails(*this, entry);
    case ItemSource::Listing: return takeListing(*this, entry);
    case ItemSource::BundleDetails: return takeBundleDetails(*this, entry);
    case ItemSource::BundleContent: return take(isOwned, entry["owned"]);
    case ItemSource::Inventory: return take(name, entry["assetName"]);
    case ItemSource::Outfit: return takeType(*this, entry["assetType"]["id"]);
    case ItemSource::RecommendedAsset: return takeRecommendedAsset(*this, entry);
    case ItemSource::RecommendedBundle:
      takeBundleType(*this, entry["bundleType"]);
      take(productId, entry["product"]["id"]);
      return takeFlatCreator(*this, entry);
  }
}

void CatalogItem::learn(const engine::ProductInfo& info) {
  name = info.name;
  description = info.description;
  creator.name = info.creator;
  productId = info.productId;
  created = info.created;
  updated = info.updated;
  membershipLevel = info.membershipLevel;
  if (!info.genre.empty()) genres = {info.genre};
  if (info.assetType > 0) assetType = static_cast<AssetType>(info.assetType);
}

std::optional<ItemId> itemIdIn(ItemSource source, const Json& entry) {
  const auto typeIn = [&](const char* name) { return fromText<ItemType>(entry[name].text().value_or("")); };
  const bool isListed = source == ItemSource::Details || source == ItemSource::Listing;
  const bool isBundle = source == ItemSource::BundleDetails || source == ItemSource::RecommendedBundle;
  const auto type = isListed                              ? typeIn("itemType")
                    : source == ItemSource::BundleContent ? typeIn("type")
                    : isBundle                            ? ItemType::Bundle
                                                          : ItemType::Asset;
  const auto id = source == ItemSource::Inventory          ? entry["assetId"].id()
                  : source == ItemSource::RecommendedAsset ? entry["item"]["assetId"].id()
                                                           : entry["id"].id();
  if (!type || type == ItemType::UserOutfit || !id) return std::nullopt;
  return ItemId(*type, *id);
}
