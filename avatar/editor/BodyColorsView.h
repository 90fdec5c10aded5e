#pragma once

#include "avatar/wardrobe/slices.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct BodyColorsViewProps {
  double width = 0;
  // From the store.
  Shared<Avatar> avatar = {};
  Shared<AvatarRules> rules = {};
  bool operator==(const BodyColorsViewProps&) const = default;
};

// The redesigned editor's skin tones, for the whole body at once.
class BodyColorsView : public vuxel::Component<BodyColorsViewProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderSwatch(const AvatarRules::PaletteColor& color);
  void choose(int number) const;
};

}  // namespace avatar
