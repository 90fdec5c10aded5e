#pragma once

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace widgets {

// How much the keyboard covers of what ends so far above the screen's lower edge.
double coveredByKeyboard(double bottomInset);
vello::Spring keyboardSpring();                        // as fast as the keyboard
void followKeyboard(vuxel::ComponentBase& component);  // which renders again when that may have changed

struct AboveKeyboardProps {
  bool staysRaised = false;  // when the keyboard has gone again
  bool isOverlay = false;    // over the app's tabs; without a keyboard a sheet's ground reaches under the device's bars
  vuxel::Children children = {};
  double bottomInset = 0;  // from the store
  bool operator==(const AboveKeyboardProps&) const = default;
};

// Fills its parent as far as the keyboard on the screen leaves it free.
class AboveKeyboard : public vuxel::Component<AboveKeyboardProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { followKeyboard(*this); }
  vuxel::Element render() override;

  vello::Animated _covered;
  bool _isRaised = false;
};

}  // namespace widgets
