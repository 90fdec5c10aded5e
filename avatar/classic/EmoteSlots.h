#pragma once

#include "avatar/wardrobe/slices.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct EmoteSlotsProps {  // from the store
  Shared<Emotes> emotes = {};
  int selected = 1;
  bool operator==(const EmoteSlotsProps&) const = default;
};

// The eight places for emotes. The selected one is shown on the figure, and gets the next emote that is tapped.
class EmoteSlots : public vuxel::Component<EmoteSlotsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace avatar
