#include "chat/conversation/TypingDots.h"

#include "common/style/AppStyleProvider.h"
#include "widgets/loading/LoadingIndicator.h"

namespace chat {

vuxel::Element TypingDots(Vector2 size) {
  const Color color = theme().TextMuted;
  return vuxel::make<widgets::LoadingIndicator>(
      {.dotColor = color,
       .dotHighlightColor = color,
       .dotScale = 0.5,
       .attributes = {Size = {size.x, size.y}, AspectRatio = size.x / size.y}});
}

}  // namespace chat
