#pragma once

#include "packages/vuxel/Component.h"

namespace chat {

// Each dialog is the content of a route of its own. It leaves that once, however often it is tapped on its way out.
class DialogClosing {
 public:
  explicit DialogClosing(const vuxel::ComponentBase& dialog) : _dialog(dialog) {}
  bool close();  // false: it has been left before

 private:
  const vuxel::ComponentBase& _dialog;
  bool _isClosed = false;
};

// Darkens what lies below the dialog. A tap beside the window calls `onBeside`.
vuxel::Element DialogBackdrop(Callback<void()> onBeside, vuxel::Element window);

}  // namespace chat
