#pragma once

#include "chat/records/Route.h"
#include "packages/vuxel/Element.h"

namespace chat {

// The chat's screens register themselves, so what shows them knows none. In the source of a screen:
//
//   const ScreenRegistration DETAILS{Intent::GroupDetail, [](const Route& route, bool isOnTop) {
//     return make<GroupDetail>({.conversationId = route.parameters.conversationId, .isOnTop = isOnTop});
//   }};
//
// A screen fills the place that it is given, which ends above the keyboard; `context<DialogType>()` says which one it
// is. Nobody can touch a screen while another one covers it, and it keeps its scrolling place. `isOnTop` is true while
// the person has it before them: only then may it mark anything as read, or take the focus.
class ScreenRegistration {
 public:
  using Make = vuxel::Element (*)(const Route& route, bool isOnTop);
  ScreenRegistration(Intent intent, Make make);
};

// Null for an intent without a screen.
ScreenRegistration::Make screenFor(Intent intent);

}  // namespace chat
