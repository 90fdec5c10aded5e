#include "common/catalog/CatalogItems.h"

#include "base/Json.h"
#include "engine/host/Content.h"

namespace {

std::string textIn(const Json& json, std::string_view name) { return json[name].id().value_or(""); }

}  // namespace

AssetInfo AssetInfo::fromMarketplaceService(AssetId assetId, const engine::ProductInfo& info) {
  AssetInfo asset;
  asset.receivedMarketPlaceInfo = true;
  asset.name = info.name;
  asset.description = info.description;
  asset.creator = CatalogCreator{.name = info.creator};
  asset.assetId = std::move(assetId);
  return asset;
}

BundleInfo BundleInfo::fromMulitgetBundle(const Json& json) {
  BundleInfo bundle;
  bundle.receivedMarketPlaceInfo = true;
  bundle.name = textIn(json, "name");
  bundle.description = textIn(json, "description");
  bundle.bundleType = textIn(json, "bundleType");
  for (const Json& item : json["items"].items()) {
    bundle.items.push_back(
        {textIn(item, "id"), textIn(item, "name"), textIn(item, "type"), item["owned"].boolean().value_or(false)});
  }
  if (const Json& creator = json["creator"]; creator.isRecord()) {
    bundle.creator = CatalogCreator{textIn(creator, "id"), textIn(creator, "name"), textIn(creator, "type"),
                                    textIn(creator, "targetId")};
  }
  if (const Json& product = json["product"]; product.isRecord()) {
    bundle.product =
        Product{textIn(product, "id"), textIn(product, "type"), product["isForSale"].boolean().value_or(false)};
    bundle.isPublicDomain = product["isPublicDomain"].boolean().value_or(false);
    bundle.priceInTokka = product["priceInTokka"].number();
    if (bundle.isPublicDomain && !bundle.priceInTokka) bundle.priceInTokka = 0;
  }
  return bundle;
}
