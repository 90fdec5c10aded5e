#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/Ids.h"

class Json;
namespace engine {
struct ProductInfo;
}

struct CatalogCreator {
  std::string id = {}, name = {}, type = {}, targetId = {};
  bool operator==(const CatalogCreator&) const = default;
};

// A thing in the catalog. What it is and how it looks come apart, in either order: until the first is there, the record
// only holds pictures.
struct CatalogItem {
  bool receivedMarketPlaceInfo = false;
  std::string name = {}, description = {};
  std::optional<CatalogCreator> creator = {};
  std::optional<double> priceInTokka = {};
  std::map<std::string, std::string> thumbnails = {};  // addresses by size: "150"
  bool operator==(const CatalogItem&) const = default;
};

struct AssetInfo : CatalogItem {
  AssetId assetId = {};
  bool operator==(const AssetInfo&) const = default;

  static AssetInfo fromMarketplaceService(AssetId assetId, const engine::ProductInfo& info);
};

struct BundleInfo : CatalogItem {  // several assets that are sold as one
  struct Item {
    std::string id = {}, name = {}, type = {};
    bool owned = false;
    bool operator==(const Item&) const = default;
  };
  struct Product {
    std::string id = {}, type = {};
    bool isForSale = false;
    bool operator==(const Product&) const = default;
  };

  std::string bundleType = {};
  std::vector<Item> items = {};
  bool isPublicDomain = false;
  std::optional<Product> product = {};
  bool operator==(const BundleInfo&) const = default;

  static BundleInfo fromMulitgetBundle(const Json& json);  // of the catalog service's details
};
