#include "engine/Engine.h"
#include "engine/Host.h"
#include "upload_validation/AccessoryParts.h"
#include "upload_validation/Constants.h"
#include "upload_validation/checks.h"

namespace UGCValidation {

Promise<Reasons> validateTextureSize(bool isAsync, Shared<engine::InspectedObject> instance) {
  const auto texture = meshOf(*instance).get<std::string>("TextureContent");
  if (texture.empty()) co_return Reasons{INVALID_TEXTURE_CONTENT};
  try {
    const auto size = co_await engine::current().host().assetInspector.textureSize(texture, isAsync);
    constexpr int LIMIT = Constants::MAX_TEXTURE_SIZE;
    if (size.x <= LIMIT && size.y <= LIMIT) co_return Reasons{};
    const auto pixels = [](int x, int y) { return std::to_string(x) + "x" + std::to_string(y) + " px"; };
    co_return Reasons{"Texture size is " + pixels(size.x, size.y) + ", but the limit is " + pixels(LIMIT, LIMIT)};
  } catch (const std::exception& error) {
    co_return Reasons{"Failed to load texture data", error.what()};
  }
}

}  // namespace UGCValidation
