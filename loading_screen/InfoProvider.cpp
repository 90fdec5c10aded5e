#include "loading_screen/InfoProvider.h"

#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/web/Web.h"
#include "loading_screen/Images.h"

namespace loading_screen {

namespace {

std::string thumbnailOf(const PlaceId& placeId) {
  const std::string address = flags::GameThumbnailUrl();
  const std::string& site = engine::current().web().siteAddress();
  return (address.empty() ? site + "Thumbs/Asset.ashx?format=png&width=420&height=230&assetId=" : address) + placeId;
}

}  // namespace

Promise<Done> InfoProvider::LoadAssets() {
  engine::Host& host = engine::current().host();
  while (!isPublished(host.game.placeId.get())) co_await host.game.placeId.changed;
  const PlaceId placeId = host.game.placeId.get();
  _thumbnail = thumbnailOf(placeId);
  changed.fire();
  run(fetchGameAssetInfo(placeId));
  co_return co_await host.content.preload(
      {GAME_BACKGROUND, BACKGROUND_THUMBNAIL_VIGNETTE, KIVORA_LOGO_256, _thumbnail});
}

Promise<Done> InfoProvider::fetchGameAssetInfo(PlaceId placeId) {
  _gameAssetInfo = co_await engine::current().host().content.productInfo(placeId);
  changed.fire();
  co_return Done{};
}

}  // namespace loading_screen
