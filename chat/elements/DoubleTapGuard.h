#pragma once

#include <string>

#include "base/Promise.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct DoubleTapGuardProps {
  std::string screen = {};  // the one that it lies over
  bool operator==(const DoubleTapGuardProps&) const = default;
};

struct DoubleTapGuardState {
  bool isClosed = false;
  bool operator==(const DoubleTapGuardState&) const = default;
};

// Lies over its parent and takes the taps on a screen that has just come: the second half of a double tap is not for
// the screen to which the first has led.
class DoubleTapGuard : public vuxel::Component<DoubleTapGuardProps, DoubleTapGuardState> {
  void didMount() override { run(close()); }
  void willUpdate(const Props& next) override;
  vuxel::Element render() override;
  Promise<Done> close();

  Newest _closings;
};

}  // namespace chat
