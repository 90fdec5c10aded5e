#pragma once

#include "base/Callback.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace app {

struct QuickLaunchAnimationProps {
  double cardHeight = 0;
  bool isRewinding = false;
  Callback<void()> onDone = {}, onRewound = {};
  bool operator==(const QuickLaunchAnimationProps&) const = default;
};

// Over a game's card that is held: it fills with green up to a bright burst, and the game starts. Or it sinks again.
class QuickLaunchAnimation : public vuxel::Component<QuickLaunchAnimationProps> {
  void didMount() override { run(rise()); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  Promise<Done> rise();

  const vuxel::Binding<double> _fill{0}, _bloom{0};  // in heights of the card
  vello::Motor _fillMotor{0, [this](double fill) { _fill.set(fill); },
                          [this] {
                            if (props.isRewinding) props.onRewound();
                          }};
  vello::Motor _bloomMotor{0, [this](double bloom) { _bloom.set(bloom); }};
};

}  // namespace app
