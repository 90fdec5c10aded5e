#include "engine/host/Content.h"

#include "base/Json.h"
#include "engine/Engine.h"
#include "engine/Tasks.h"
#include "engine/host/Refusals.h"
#include "engine/painting/Originals.h"
#include "engine/painting/Painter.h"
#include "engine/web/Address.h"
#include "engine/web/Web.h"

namespace engine {

Promise<Content::Thumbnail> Content::userThumbnail(std::string userId, std::string type, std::string size) {
  _refusals.check("content.userThumbnail");
  const Json reply = Json::parse(co_await _engine.web().get(
      "users/" + encodeUri(userId) + "/thumbnail?type=" + encodeUri(type) + "&size=" + encodeUri(size)));
  const auto address = reply["address"].text();
  if (!address) throw Failure("The site knows no such picture");
  co_return Thumbnail{*address, reply["isFinal"].boolean().value_or(true)};
}

Promise<ProductInfo> Content::productInfo(std::string placeId) {
  _refusals.check("content.productInfo");
  const Json reply = Json::parse(co_await _engine.web().get("places/" + encodeUri(placeId) + "/product-info"));
  const auto name = reply["name"].text();
  if (!name) throw Failure("The site knows no such place");
  const auto textIn = [](const Json& entry) { return entry.text().value_or(""); };
  const auto numberIn = [](const Json& entry) { return static_cast<int>(entry.integer().value_or(0)); };
  co_return ProductInfo{.name = *name,
                        .description = textIn(reply["description"]),
                        .creator = textIn(reply["creator"]["name"]),
                        .productId = reply["productId"].id().value_or(""),
                        .created = textIn(reply["created"]),
                        .updated = textIn(reply["updated"]),
                        .genre = textIn(reply["genre"]),
                        .assetType = numberIn(reply["assetTypeId"]),
                        .membershipLevel = numberIn(reply["minimumMembershipLevel"])};
}

std::string Content::webAddress(const std::string& picture) const {
  constexpr std::string_view THUMBNAIL = "kvrthumb://";
  constexpr std::string_view ASSET = "kvrassetid://";
  if (picture.starts_with("https://") || picture.starts_with("http://")) return picture;
  const std::string pictures = _engine.web().siteAddress() + "Thumbs/";
  if (picture.starts_with(ASSET)) return pictures + "Asset.ashx?assetId=" + encodeUri(picture.substr(ASSET.size()));
  if (!picture.starts_with(THUMBNAIL)) return {};
  auto what = readQuery(std::string_view(picture).substr(THUMBNAIL.size()));
  return pictures + encodeUri(what["type"]) + ".ashx?width=" + encodeUri(what["w"]) +
         "&height=" + encodeUri(what["h"]) + "&id=" + encodeUri(what["id"]);
}

Promise<Done> Content::preload(std::vector<std::string> addresses) {
  std::vector<Promise<Done>> loads;
  for (const std::string& address : addresses) {
    if (!address.empty()) loads.push_back(_engine.painter().originals().preload(address));
  }
  _loads += static_cast<int>(loads.size());
  for (const Promise<Done>& load : loads) {
    co_await load;
    --_loads;
  }
  co_return Done{};
}

}  // namespace engine
