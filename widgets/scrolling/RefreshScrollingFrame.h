#pragma once

#include "base/Callback.h"
#include "base/Promise.h"
#include "common/navigation/AppPage.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct RefreshScrollingFrameProps {
  Callback<Promise<Done>()> refresh = {};  // a toast tells when it fails; without one there is nothing to pull for
  AppPage parentAppPage = AppPage::None;   // whose tab takes the page to its top, or refreshes it there
  Attributes attributes = {};              // of the column: paddings, the gap between its children
  vuxel::Children children = {};
  Callback<void(const Object& frame)> onCanvasPositionChanged = {};
  bool operator==(const RefreshScrollingFrameProps&) const = default;
};

struct RefreshScrollingFrameState {
  bool isRefreshing = false;
  bool operator==(const RefreshScrollingFrameState&) const = default;
};

// A page that scrolls. Pulled down and let go it loads anew: a wheel comes with the finger and turns until that has
// ended, or says after ten seconds that nothing comes.
class RefreshScrollingFrame : public vuxel::Component<RefreshScrollingFrameProps, RefreshScrollingFrameState> {
  void init() override;
  vuxel::Element render() override;
  void follow(const Object& frame);
  void release();
  void reload();
  Promise<Done> refresh();
  Promise<Done> turn();
  void giveUp();
  void rest();
  void open(double gap);
  bool isRootPage() const;

  ObjectRef _frame = ObjectRef::slot();
  double _pull = 0;                 // how far the content is pulled down
  vuxel::Binding<double> _gap{0};   // which stays open while it loads
  vuxel::Binding<double> _room{0};  // for the wheel: both together
  vuxel::Binding<double> _turn{0};
  vello::Motor _opening{0, [this](double gap) { open(gap); }};
  double _lastTap = -1;
  int _fingers = 0, _refreshes = 0;
};

}  // namespace widgets
