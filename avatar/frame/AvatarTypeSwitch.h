#pragma once

#include "engine/scene/Figure.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct AvatarTypeSwitchProps {
  RigType type = RigType::R15;  // from the store
  bool operator==(const AvatarTypeSwitchProps&) const = default;
};

// R6 or R15: a tap makes the figure the other one.
class AvatarTypeSwitch : public vuxel::Component<AvatarTypeSwitchProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void change() const;

  vello::Animated _knob{{.frequency = 3.5, .dampingRatio = 1}};
};

}  // namespace avatar
