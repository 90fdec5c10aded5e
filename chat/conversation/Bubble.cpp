#include "chat/conversation/Bubble.h"

#include <string>

#include "chat/conversation/Sender.h"

namespace chat {

using namespace vuxel;
using namespace BubbleSizes;

Element Bubble(BubbleProps props) {
  const std::string pictures = "kvrasset://textures/ui/UniChat/9-slice/";
  if (props.hasTail) {
    // Positions count from inside the padding.
    const Length2 place = props.isOwn ? Length2(WHOLE + PADDING, -PADDING) : Length2(-PADDING - 6, -PADDING);
    props.children.push_back(
        {"Tail", ImageLabel({Size = 6, Position = place, ImageColor = props.fill,
                             Image = pictures + (props.isOwn ? "chat-bubble-self-tip.png" : "chat-bubble-tip.png")})});
  }
  if (props.picture) {
    const Length2 place(NEAR_SIDE - FAR_SIDE - PADDING, -PADDING - props.nameHeight);
    props.children.push_back({"Picture", Frame({Size = 0, Position = place}, {{"Face", props.picture}})});
  }
  const char* const box = !props.hasTail ? "chat-bubble2.png"
                          : props.isOwn  ? "chat-bubble-self.png"
                                         : "chat-bubble.png";
  return ImageLabel({Image = pictures + box, SliceCenter = {10, 10, 11, 11}, ImageColor = props.fill, Padding = PADDING,
                     FitContent = Axis::XY, props.attributes},
                    std::move(props.children));
}

}  // namespace chat
