#include "shell/packages/requests.h"

#include <algorithm>

#include "common/account/requests.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/PageCursor.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "common/http/askAnew.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/pictures/onceDrawn.h"

namespace shell {

namespace {

std::optional<int> intIn(const Json& record, std::string_view name) {
  const auto number = record[name].integer();
  return number ? std::optional(static_cast<int>(*number)) : std::nullopt;
}

std::vector<AssetId> assetIdsIn(const Json& reply) {
  return recordsIn(reply["assetIds"], [](const Json& entry) {
    if (const auto id = entry.id()) return AssetId(*id);
    throw JsonError("An asset has no id");
  });
}

Package bundleIn(const Json& record) {
  return {.id = idIn(record, "id"),
          .name = textIfAny(record, "name"),
          .description = textIfAny(record, "description"),
          .price = intIn(record, "priceInTokka")};
}

Package olderRecordIn(const Json& record) {  // of the console's older list, and of what somebody owns
  const Json& item = record.find("AssetId") ? record : record["Item"];
  const Json &sale = record["PriceInTokka"].isNumber() ? record : record["Product"],
             &domain = record["IsPublicDomain"].boolean() ? record : record["Product"];
  const bool isFree = domain["IsPublicDomain"].boolean().value_or(false);
  const std::optional<int> price = intIn(sale, "PriceInTokka");
  return {.id = idIn(item, "AssetId"),
          .name = textIfAny(item, "Name"),
          .price = price || !isFree ? price : 0,
          .sellerId = record["Creator"]["Id"].id().value_or("")};
}

}  // namespace

namespace requests {

Promise<std::vector<Package>> GetConsolePackages(const Networking& networking) {
  if (flags::XboxUseNewBundleEndpoints()) {
    const Json reply = co_await askTwice(networking, Url().CATALOG_URL + "v1/exclusive-items/xbox/bundles");
    co_return recordsIn(reply["data"], bundleIn);
  }
  constexpr int PAGE = 100, MOST = 10000;
  std::vector<Package> all;
  for (int start = 0; start < MOST; start += PAGE) {
    const Json reply =
        co_await askTwice(networking, Url().API_URL + "xbox/catalog/contents?startIndex=" + std::to_string(start) +
                                          "&count=" + std::to_string(PAGE));
    std::ranges::move(recordsIn(reply["Products"], olderRecordIn), std::back_inserter(all));
    if (reply["Products"].items().size() < PAGE) break;
  }
  co_return all;
}

Promise<std::vector<Package>> GetOwnedPackages(const Networking& networking, UserId userId) {
  const std::string address =
      Url().WWW_URL + "users/inventory/list-json?userId=" + encodeUri(userId) + "&assetTypeId=32";
  std::vector<Package> owned;
  for (PageCursor at; !at.isAtEnd();) {  // cursors go back as they came: some are encoded already
    const Json reply =
        co_await askTwice(networking, address + (at.text().empty() ? "&pageNumber=1" : "&cursor=" + at.text()));
    if (reply["IsValid"].boolean() != true) throw JsonError("The reply has no inventory");
    const std::size_t known = owned.size();
    for (Package& one : recordsIn(reply["Data"]["Items"], olderRecordIn)) {
      if (std::ranges::find(owned, one.id, &Package::id) == owned.end()) owned.push_back(std::move(one));
    }
    at = at.after(reply["Data"]["nextPageCursor"].id().value_or(""), owned.size() > known);
  }
  co_return owned;
}

Promise<std::vector<AssetId>> GetPackageParts(const Networking& networking, AssetId packageId) {
  const Json reply =
      co_await askTwice(networking, Url().INVENTORY_URL + "v1/packages/" + encodeUri(packageId) + "/assets");
  std::vector<AssetId> parts = assetIdsIn(reply);
  std::ranges::sort(parts, {}, [](const AssetId& id) { return toNumber<std::int64_t>(id); });
  co_return parts;
}

Promise<Package> CompletePackage(const Networking& networking, Package package) {
  const auto parts = GetPackageParts(networking, package.id);
  if (package.sellerId.empty()) {  // a bundle of the catalog
    const auto details =
        co_await askTwice(networking, Url().CATALOG_URL + "v1/bundles/" + encodeUri(package.id) + "/details").outcome();
    if (details.isSuccess()) {
      package.productId = details.unwrap()["product"]["id"].id().value_or("");
      package.sellerId = details.unwrap()["creator"]["id"].id().value_or("");
    }
  } else {
    const auto info = co_await engine::current().host().content.productInfo(package.id).outcome();
    if (info.isSuccess()) {
      package.description = info.unwrap().description;
      package.productId = info.unwrap().productId;
    }
  }
  if (const auto told = co_await parts.outcome(); told.isSuccess()) package.parts = told.unwrap();
  co_return package;
}

Promise<bool> PurchasePackage(const Networking& networking, Package package) {
  constexpr int TOKKA = 1;
  const auto product = toNumber<std::int64_t>(package.productId), seller = toNumber<std::int64_t>(package.sellerId);
  if (!product || !seller || !package.price) throw Refusal("The package is not for sale");
  if (flags::GetFFlagRemoveItemASHX()) {
    const PurchaseDetail offer{.expectedPrice = *package.price, .expectedSellerId = *seller};
    co_return (co_await ::requests::PurchaseProduct(networking, *product, offer)).purchased;
  }
  const HttpResponse response = co_await networking.request(
      Url().WWW_URL + "API/Item.ashx?rqtype=purchase&productID=" + std::to_string(*product) +
          "&expectedCurrency=" + std::to_string(TOKKA) + "&expectedPrice=" + std::to_string(*package.price) +
          "&expectedSellerID=" + std::to_string(*seller),
      "POST", {.postBody = "", .maxRetryCount = 0});
  co_return response.responseBody["TransactionVerb"] == Json("bought");
}

Promise<std::string> GetAvatarPicture(const Networking& networking, UserId userId) {
  const std::string picture = "userId=" + encodeUri(userId) + "&width=352&height=352";
  const HttpResponse state =
      co_await networking.request(Url().WWW_URL + "avatar-thumbnail/json?" + picture + "&format=png");
  if (!isDrawn(state.responseBody)) co_return "";
  co_return Url().GAME_ASSET_URL + "Thumbs/Avatar.ashx?" + picture +
      "&ignorePlaceMediaItems=true&cb=" + numberText(engine::wallTime());
}

}  // namespace requests

}  // namespace shell
