#include "engine/host/Content.h"

#include "base/Json.h"
#include "engine/Engine.h"
#include "engine/Tasks.h"
#include "engine/Web.h"
#include "engine/host/Refusals.h"

namespace engine {

Promise<Content::Thumbnail> Content::userThumbnail(std::string userId, std::string type, std::string size) {
  _refusals.check("content.userThumbnail");
  const Json reply = Json::parse(co_await _engine.web().get("users/" + encodeUri(userId) + "/thumbnail?type=" + encodeUri(type) +
                                                            "&size=" + encodeUri(size)));
  const auto address = reply["address"].text();
  if (!address) throw Failure("The site knows no such picture");
  co_return Thumbnail{*address, reply["isFinal"].boolean().value_or(true)};
}

Promise<ProductInfo> Content::productInfo(std::string placeId) {
  _refusals.check("content.productInfo");
  const Json reply = Json::parse(co_await _engine.web().get("places/" + encodeUri(placeId) + "/product-info"));
  const auto name = reply["name"].text();
  if (!name) throw Failure("The site knows no such place");
  co_return ProductInfo{*name, reply["description"].text().value_or(""), reply["creator"]["name"].text().value_or(""),
                        reply["productId"].id().value_or("")};
}

Promise<Done> Content::preload(std::vector<std::string> addresses) {
  _loads += static_cast<int>(addresses.size());
  co_await nextFrame();
  _loads -= static_cast<int>(addresses.size());
  co_return Done{};
}

}  // namespace engine
