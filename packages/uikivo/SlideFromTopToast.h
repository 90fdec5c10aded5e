#pragma once

#include <optional>
#include <string>

#include "base/Callback.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace uikivo {

struct ToastContent {
  std::string toastTitle = {};
  std::optional<std::string> toastSubtitle = {};
  Attributes iconImage = {};  // Image, ImageRectOffset and ImageRectSize; empty: no icon
  Callback<void()> onActivated = {};
  Callback<void()> onDismissed = {};  // once each time it has finished hiding, whatever the cause
  bool operator==(const ToastContent&) const = default;
};

struct SlideFromTopToastProps {
  double duration = 3;                   // in seconds, from when it stands until it hides by itself
  std::optional<Length2> position = {};  // of its top edge's middle
  bool show = true;
  ToastContent toastContent = {};
  Attributes attributes = {};
  bool operator==(const SlideFromTopToastProps&) const = default;
};

struct SlideFromTopToastState {
  double screenWidth = 0;
  bool operator==(const SlideFromTopToastState&) const = default;
};

// A short message that slides in from above and leaves again.
class SlideFromTopToast : public vuxel::Component<SlideFromTopToastProps, SlideFromTopToastState> {
  void init() override;
  vuxel::Element render() override;
  void didMount() override;
  void didUpdate(const Props& previous, const SlideFromTopToastState&) override;

  enum class Phase { Hidden, Entering, Standing, Leaving };
  void enter();
  void leave();
  void arrived();

  Phase _phase = Phase::Hidden;
  int _showings = 0;
  vuxel::Binding<double> _way{0};  // 0: above the screen, 1: in its place
  vello::Motor _motor{0, [this](double way) { _way.set(way); }, [this] { arrived(); }};
};

}  // namespace uikivo
