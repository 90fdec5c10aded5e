#pragma once

#include <optional>
#include <string>

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/PlaceInfoModel.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct GamePictureProps {
  PlaceId placeId = {};
  double size = 48;
  bool isPile = false;  // stands for several games
  Color ground = {};    // what lies behind it
  Attributes attributes = {};
  // From the store.
  Shared<PlaceInfoModel> place = {};
  std::optional<std::string> picture = {};  // "" for a game without one
  bool operator==(const GamePictureProps&) const = default;
};

// A game's icon. It fetches the place and the picture that the store lacks.
class GamePicture : public vuxel::Component<GamePictureProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { fetchMissing(); }
  void didUpdate(const Props&, const vuxel::NoState&) override { fetchMissing(); }
  vuxel::Element render() override;
  void fetchMissing() const;
};

}  // namespace chat
