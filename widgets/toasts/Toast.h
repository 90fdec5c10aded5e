#pragma once

#include "common/navigation/Page.h"
#include "common/toasts/ToastMessage.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct ToastProps {
  int displayOrder = 0;
  // From the store.
  Shared<ToastMessage> message = {};
  Route route = {};
  double barHeight = 0, screenWidth = 0;
  bool operator==(const ToastProps&) const = default;
};

struct ToastState {
  Shared<ToastMessage> shown = {}, waiting = {};  // at most one waits; the newest wins
  bool isOpen = false;
  bool operator==(const ToastState&) const = default;
};

// Shows the toasts that anybody puts into the store (common/toasts/thunks.h), one after the other. A tap sends one
// away; that of a game that could not be started opens its details.
class Toast : public vuxel::Component<ToastProps, ToastState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const ToastState&) override;
  vuxel::Element render() override;
  vuxel::Element renderToast();
  void receive(Shared<ToastMessage> message);
  void activate();
  void dismissed();

  const Callback<void()> _activate = [this] { activate(); }, _dismissed = [this] { dismissed(); };
};

}  // namespace widgets
