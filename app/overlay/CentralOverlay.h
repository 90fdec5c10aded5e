#pragma once

#include "common/Ids.h"
#include "common/navigation/Page.h"
#include "common/overlay/slices.h"
#include "engine/host/Screen.h"
#include "packages/vuxel/Component.h"

namespace app {

// The dialogs and menus over the pages register themselves, each in its own source:
//
//   const OverlayEntry PURCHASE(OverlayType::PurchaseGame, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
//     return make<PurchaseGamePrompt>({.asked = as<PurchaseGameArguments>(arguments)});
//   });
//
// One is opened by `dispatch(actions::SetCentralOverlay{type, arguments})` and closes itself by
// `dispatch(thunks::CloseCentralOverlay)`.
enum class Backdrop {
  None,  // it takes the touches beside it itself
  Dimmed,
  DimmedProgram,  // it has nothing to do with the page below; all others go with that, and with the user
};
class OverlayEntry {
 public:
  using Make = vuxel::Element (*)(const Shared<Arguments>& arguments);
  OverlayEntry(OverlayType type, Backdrop backdrop, Make make);
};

struct CentralOverlayProps {
  int displayOrder = 0;
  // From the store.
  OpenOverlay overlay = {};
  PageInfo page = {};
  Vector2 screenSize = {};
  engine::Insets inset = {};
  UserId userId = {};
  bool operator==(const CentralOverlayProps&) const = default;
};

// Shows the one overlay that is open.
class CentralOverlay : public vuxel::Component<CentralOverlayProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
};

}  // namespace app
