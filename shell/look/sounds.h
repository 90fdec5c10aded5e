#pragma once

#include <memory>

#include "base/Enumeration.h"
#include "engine/Owner.h"
#include "engine/host/Sounds.h"

namespace shell {

ENUMERATION(Sound, BackgroundLoop, Error, ButtonPress, MoveSelection, OverlayOpen, PopUp, PurchaseSuccess, ScreenChange,
            SideMenuSlideIn);

std::shared_ptr<engine::Playing> play(Sound sound, double volume = 1);  // BackgroundLoop has no end

// Sounds when the selection goes from one box to another. Where the screen has changed under it, it is silent.
class SelectionSounds final : public Owner {
 public:
  SelectionSounds();
  ~SelectionSounds() override = default;

 private:
  ObjectRef _selected;
};

}  // namespace shell
