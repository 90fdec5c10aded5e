#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace widgets {

struct CapsuleToastProps {
  std::string title = {}, subtitle = {};
  bool show = true;
  bool isHurried = false;  // something else waits to be shown
  double top = 0;          // the lower edge of the bar that it comes out of
  double maxWidth = 400;
  Callback<void()> onActivated = {};
  Callback<void()> onDismissed = {};  // once each time it has finished hiding, whatever the cause
  bool operator==(const CapsuleToastProps&) const = default;
};

// A short message in a capsule that slides out below the top bar and leaves again after three seconds.
class CapsuleToast : public vuxel::Component<CapsuleToastProps> {
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void enter();
  void leave();
  void arrived();

  vuxel::Pointer _pointer{*this};
  int _showings = 0;
  bool _isLeaving = false;
  vuxel::Binding<double> _way{0};  // 0: behind the bar and not to be seen, 1: in its place
  vello::Motor _motor{0, [this](double way) { _way.set(way); }, [this] { arrived(); }};
};

}  // namespace widgets
