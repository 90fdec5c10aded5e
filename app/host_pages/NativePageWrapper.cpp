#include "app/host_pages/NativePageWrapper.h"

#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/frames/ScreenLayers.h"

namespace app {

using namespace vuxel;

void NativePageWrapper::didMount() {
  if (props.isVisible) ask();
}

void NativePageWrapper::didUpdate(const Props& previous, const NoState&) {
  if (props.isVisible && !previous.isVisible) ask();
}

void NativePageWrapper::ask() const {
  engine::current().input().release();  // the keyboard would lie over that screen
  if (props.notificationType) broadcast(*props.notificationType, props.notificationData);
}

Element NativePageWrapper::render() {
  if (!props.displayOrder) return nothing;  // the navigator shades what lies below
  // Over the insets too, which a layer keeps off: more than any screen is wide.
  constexpr double BEYOND = 200;
  const Element shade = Frame(
      {Position = -1.0 * Length(BEYOND), Size = WHOLE + 2 * BEYOND, BackgroundColor = theme().Overlay, Active = true});
  return widgets::pageLayer(props.displayOrder, props.isVisible, {{"Shade", shade}});
}

}  // namespace app
