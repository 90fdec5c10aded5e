#pragma once

#include "common/overlay/thunks.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct FormBasedContextualMenuProps {
  vuxel::Element content = {};
  Rect anchor = {};  // what was tapped, on the screen
  bool enablePopUpCancelButton = true;
  Vector2 screenSize = {};  // from the store
  bool operator==(const FormBasedContextualMenuProps&) const = default;
};

// An AnchoredMenu that is the central overlay. It closes that itself, also when the device is turned: what was tapped
// is elsewhere then.
class FormBasedContextualMenu : public vuxel::Component<FormBasedContextualMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;

  const Callback<void()> _close = [this] { dispatch(thunks::CloseCentralOverlay); };
};

}  // namespace widgets
