#include "chat/conversation/SystemNotice.h"

#include "chat/elements/TextSizes.h"
#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;

Element SystemNotice(const std::string& text) {
  const Element label = TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextMuted),
                                   Text = text, TextWrap = true, FitContent = Axis::XY, MaxSize = {250, 1000}});
  return Column({Padding = {0, 20, 0, 10}, HorizontalAlignment = Align::Center},
                {{"Pill", ImageLabel({Image = "kvrasset://textures/ui/UniChat/9-slice/system-message.png",
                                      SliceCenter = {3, 3, 4, 4}, ImageColor = theme().BackgroundMuted,
                                      FitContent = Axis::XY, Padding = {6, 4}},
                                     {{"Text", label}})}});
}

}  // namespace chat
