#include "chat/elements/ListSection.h"

#include "chat/elements/TextSizes.h"

namespace chat {

using namespace vuxel;

Element ListSection(const std::string& title) {
  const Element label =
      TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault), Text = title,
                 Size = WHOLE, Padding = {12, 0}, TextXAlignment = Align::Start, TextEllipsis = true});
  const Element line = Frame({Size = {WHOLE, 1}, At = {0, WHOLE}, BackgroundColor = theme().Divider});
  return Frame({Size = {WHOLE, title.empty() ? 12 : 26}},
               {{"Title", title.empty() ? nothing : label}, {"Divider", line}});
}

}  // namespace chat
