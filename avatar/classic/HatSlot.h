#pragma once

#include "common/Ids.h"
#include "engine/motion/Tween.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct HatSlotProps {
  int index = 0;  // from 0
  double side = 0;
  AssetId hat = {};  // "": none
  Callback<void()> onActivated = {};
  Callback<void(const Object& slot)> onHeld = {};
  bool operator==(const HatSlotProps&) const = default;
};

// A place for a hat. One that arrives drops into it, and it shakes its head when the last one has gone.
class HatSlot : public vuxel::Component<HatSlotProps> {
  vuxel::Element render() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  Promise<Done> drop();
  Promise<Done> shake();
  Promise<Done> slide(Vector2 way, double seconds, Easing easing);

  const ObjectRef _box = ObjectRef::slot();
};

}  // namespace avatar
