#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/catalog/AssetType.h"
#include "common/catalog/ItemId.h"

class Json;
namespace engine {
struct ProductInfo;
}

ENUMERATION(BundleType, BodyParts, AvatarAnimations);

// Which reply tells of a thing. Each tells a part, and calls it differently.
enum class ItemSource {
  Details,            // of one thing
  Listing,            // a category's page, or what a search has found
  BundleDetails,      // of several bundles
  BundleContent,      // an asset in one
  Inventory,          // what a user owns
  Outfit,             // an asset that is worn, or part of an outfit
  RecommendedAsset,   // never over what the details have told
  RecommendedBundle,  // nor this
};

// An asset or a bundle as the app knows it so far. What nobody has told yet is empty.
struct CatalogItem {
  struct Creator {
    std::string id = {}, name = {}, type = {};
    bool operator==(const Creator&) const = default;
  };
  struct Sales {  // by users, of one that can be sold on
    std::int64_t sold = 0;
    double averagePrice = 0, originalPrice = 0;
    bool operator==(const Sales&) const = default;
  };

  ItemId id = {};
  std::string name = {}, description = {};
  std::optional<AssetType> assetType = {};
  std::optional<BundleType> bundleType = {};
  std::optional<std::vector<ItemId>> content = {};  // of a bundle
  Creator creator = {};
  std::vector<std::string> genres = {};
  std::int64_t purchaseCount = 0, favoriteCount = 0;
  std::string created = {}, updated = {};  // as the platform writes them

  std::string productId = {};  // that a purchase names, with who sells it
  UserId sellerId = {};
  std::optional<double> price = {}, lowestPrice = {};  // in Tokka; the second is what users ask, and counts if known
  int membershipLevel = 0;                             // that one needs to buy it
  bool isNew = false, isReduced = false;
  bool isOwned = false, isPurchasable = false, isForRent = false;
  bool isLimited = false, isLimitedUnique = false;
  std::optional<std::int64_t> unitsLeft = {};  // that the platform itself still sells
  std::optional<Sales> sales = {};

  std::optional<std::vector<ItemId>> recommended = {};  // with it
  bool hasDetails = false;                              // all of the above but sales and recommendations
  bool isGone = false;                                  // the site has nothing of that id

  bool operator==(const CatalogItem&) const = default;

  std::optional<double> shownPrice() const { return lowestPrice ? lowestPrice : price; }
  std::string subType() const;  // as the analytics call its kind; "" while nobody has told it
  bool isResellable() const { return isLimited || (isLimitedUnique && unitsLeft == 0); }

  void learn(ItemSource source, const Json& entry);  // what the entry lacks stays as it was
  void learn(const engine::ProductInfo& info);
};

std::optional<ItemId> itemIdIn(ItemSource source, const Json& entry);
