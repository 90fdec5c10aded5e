#pragma once

#include "common/style/AppStyleProvider.h"

namespace chat {

// What the chat shows is read in passing: its texts are larger than the app's.
enum class ChatText { Footnote = 15, Caption = 17, Preview = 20, Body = 23 };

// The same face in one of these sizes, for `textLook` and `fittingLook`: where it is too long, it gets as small as the
// app's own texts do before it is cut. While rendering.
inline uikivo::TextLook sized(ChatText size, uikivo::TextLook look) {
  look.RelativeSize = static_cast<double>(size) / font().BaseSize;
  look.RelativeMinSize = font().Body.RelativeMinSize;
  return look;
}

}  // namespace chat
