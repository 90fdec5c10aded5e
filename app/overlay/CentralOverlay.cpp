#include "app/overlay/CentralOverlay.h"

#include <map>

#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/navigation/slices.h"
#include "common/overlay/thunks.h"
#include "common/screen/slices.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/ScreenLayers.h"
#include "widgets/frames/Shade.h"

namespace app {

using namespace vuxel;

namespace {

struct Entry {
  Backdrop backdrop;
  OverlayEntry::Make make;
};

std::map<OverlayType, Entry>& entries() {
  static std::map<OverlayType, Entry> all;  // filled while the program is loaded, and only read afterwards
  return all;
}

}  // namespace

OverlayEntry::OverlayEntry(OverlayType type, Backdrop backdrop, Make make) {
  entries().emplace(type, Entry{backdrop, make});
}

void CentralOverlay::mapState(const kelta::State& store, Props& props) {
  props.overlay = store[slices::CentralOverlay];
  props.page = getCurrentPage(store);
  props.userId = store[slices::LocalUserId];
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalContextMenuInset];
}

void CentralOverlay::didUpdate(const Props& previous, const NoState&) {
  const auto found = props.overlay.type ? entries().find(*props.overlay.type) : entries().end();
  // Also one that a tap has opened in the same frame: it was meant for what stood there.
  const bool isFromBefore = props.page != previous.page || props.userId != previous.userId;
  if (isFromBefore && found != entries().end() && found->second.backdrop != Backdrop::DimmedProgram)
    dispatch(thunks::CloseCentralOverlay);
}

Element CentralOverlay::render() {
  const auto found = props.overlay.type ? entries().find(*props.overlay.type) : entries().end();
  if (found == entries().end() || props.screenSize.x <= 0 || props.screenSize.y <= 0) return nothing;

  Element content = found->second.make(props.overlay.arguments);
  if (found->second.backdrop != Backdrop::None) {
    const bool staysRaised = flags::GetFFlagUniCatalogKeepSellAlertPositionWithKeyboard();
    const Element room = make<widgets::AboveKeyboard>(
        {.staysRaised = staysRaised, .isOverlay = true, .children = {{"Content", content}}});
    content = widgets::Shade(props.screenSize, props.inset, room);
  }
  // Another overlay in its place is another one, whatever it is made of.
  return make<widgets::ScreenGuiWithBlurControl>(
      {.displayOrder = props.displayOrder, .children = {{std::string(toText(*props.overlay.type)), content}}});
}

}  // namespace app
