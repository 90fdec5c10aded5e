#pragma once

#include "avatar/wardrobe/slices.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct EmoteWheelProps {
  Attributes attributes = {};
  // From the store.
  Shared<Emotes> emotes = {};
  int selected = 1;
  bool operator==(const EmoteWheelProps&) const = default;
};

// The places for emotes as they will lie around the player in a game: the chosen one is lit, the others are bright
// where they hold one.
class EmoteWheel : public vuxel::Component<EmoteWheelProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace avatar
