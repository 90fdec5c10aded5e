#pragma once

#include <optional>
#include <string>

#include "base/Signal.h"
#include "common/Ids.h"
#include "engine/Owner.h"
#include "engine/host/Content.h"

namespace loading_screen {

// What the platform tells of the game that is being loaded.
class InfoProvider final : public Owner {
 public:
  Promise<Done> LoadAssets();

  std::string GetGameName() const { return _gameAssetInfo ? _gameAssetInfo->name : ""; }  // "" until it is known
  std::string GetCreatorName() const { return _gameAssetInfo ? _gameAssetInfo->creator : ""; }
  const std::string& thumbnail() const { return _thumbnail; }  // its address, "" until the place is known
  Signal<> changed;

 private:
  Promise<Done> fetchGameAssetInfo(PlaceId placeId);

  std::optional<engine::ProductInfo> _gameAssetInfo;
  std::string _thumbnail;
};

}  // namespace loading_screen
