#pragma once

#include <optional>

#include "engine/scene/Figure.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct TypeSwitchProps {
  Attributes attributes = {};
  std::optional<RigType> type = {};  // from the store
  bool operator==(const TypeSwitchProps&) const = default;
};

// Says which figure it is; a tap makes the other one.
class TypeSwitch : public vuxel::Component<TypeSwitchProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void change() const;

  vello::Animated _way{{.frequency = 6}};  // of the mark, to R15
};

}  // namespace avatar
