#pragma once

#include <vector>

#include "common/Ids.h"
#include "common/games/GameMedia.h"
#include "packages/vuxel/Component.h"

namespace app {

struct SocialMediaGroupProps {
  UniverseId universeId = {};
  Attributes attributes = {};
  std::vector<GameSocialLink> links = {};  // from the store
  bool operator==(const SocialMediaGroupProps&) const = default;
};

// Where else a game's creator can be found. The host opens it.
class SocialMediaGroup : public vuxel::Component<SocialMediaGroupProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
