#pragma once

#include "packages/navigation/NavigatorView.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace navigation {

struct StackViewState {
  bool isMoving = false;  // the foremost screen: in, or out if it is `leaving`
  // No longer on the stack, but seen until the movement ends.
  Shared<Route> leaving = {}, covered = {};
  bool operator==(const StackViewState&) const = default;
};

// The screens of a stack. The top one covers the others, which stay mounted and hidden.
class StackView : public vuxel::Component<NavigatorViewProps, StackViewState> {
  vuxel::Element render() override;
  void willUpdate(const Props& next) override;

  const Screen* screenOf(const Route& route) const;  // null for a navigator
  void arrived();

  vuxel::Binding<double> _way{1};  // of the screen that moves: 0 outside, 1 in its place
  vello::Motor _motor{1, [this](double way) { _way.set(way); }, [this] { arrived(); }};
};

}  // namespace navigation
