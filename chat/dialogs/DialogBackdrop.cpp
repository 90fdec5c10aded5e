#include "chat/dialogs/DialogBackdrop.h"

#include "chat/records/actions.h"
#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;

bool DialogClosing::close() {
  if (std::exchange(_isClosed, true)) return false;
  _dialog.dispatch(actions::PopRoute{});
  return true;
}

Element DialogBackdrop(Callback<void()> onBeside, Element window) {
  return ImageButton({Size = WHOLE, PressTint = false, BackgroundColor = theme().Overlay,
                      Activated = [onBeside = std::move(onBeside)] { onBeside(); }},
                     {{"Window", std::move(window)}});
}

}  // namespace chat
