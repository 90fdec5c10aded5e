#pragma once

#include "common/style/AppStyleProvider.h"

namespace chat {

// What the chat shows is read in passing: its texts are larger than the app's.
enum class ChatText { Footnote = 15, Caption = 17, Preview = 20, Body = 23 };

// The same face in one of these sizes, for `textLook` and `fittingLook`. While rendering.
inline uikivo::TextLook sized(ChatText size, uikivo::TextLook look) {
  const double relative = static_cast<double>(size) / font().BaseSize;
  look.RelativeMinSize *= relative / look.RelativeSize;
  look.RelativeSize = relative;
  return look;
}

}  // namespace chat
