#pragma once

#include "base/Enumeration.h"
#include "chat/records/Route.h"
#include "common/screen/ScreenShape.h"

namespace chat {

// Where a screen lies: all over a phone, in one of a tablet's two panes, in a window above them, or all over either.
ENUMERATION(DialogType, Centered, Left, Right, Modal, Popup);

constexpr DialogType GetTypeBasedOnIntent(FormFactor formFactor, Intent intent) {
  if (intent == Intent::GenericDialog || intent == Intent::GameShare) return DialogType::Popup;
  if (formFactor != FormFactor::WIDE) return DialogType::Centered;
  if (intent == Intent::ConversationHub) return DialogType::Left;
  return intent == Intent::Conversation || intent == Intent::GroupDetail ? DialogType::Right : DialogType::Modal;
}

}  // namespace chat
