#pragma once

#include <string>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct FadeInImageLabelProps {
  std::string image = {};
  Color tint = {Color(), 1};   // laid over the picture, and fades with it
  Attributes attributes = {};  // of the ImageLabel
  bool operator==(const FadeInImageLabelProps&) const = default;
};

struct FadeInImageLabelState {
  FadeInImageLabelProps current = {};  // the picture that is there, or on its way out
  bool isChanging = false;
  bool operator==(const FadeInImageLabelState&) const = default;
};

// A picture that comes slowly, and gives way to the next one as slowly.
class FadeInImageLabel : public vuxel::Component<FadeInImageLabelProps, FadeInImageLabelState> {
  void init() override { setState(&FadeInImageLabelState::current, props); }
  void didMount() override { _motor.setGoal(0); }
  void didUpdate(const Props& previous, const FadeInImageLabelState&) override;
  vuxel::Element render() override;
  void rest();

  const vuxel::Binding<double> _faded{1};  // the transparency of the current picture
  vello::Motor _motor{1, [this](double faded) { _faded.set(faded); }, [this] { rest(); }};
};

}  // namespace widgets
