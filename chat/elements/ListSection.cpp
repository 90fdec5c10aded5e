#include "chat/elements/ListSection.h"

#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;

Element ListSection(const std::string& title) {
  const Element label = TextLabel({textLook(font().CaptionHeader, theme().TextMuted), Text = title, Size = WHOLE,
                                   Padding = {12, 0}, TextXAlignment = Align::Start, TextEllipsis = true});
  const Element line = Frame({Size = {WHOLE, 1}, At = {0, WHOLE}, BackgroundColor = theme().Divider});
  return Frame({Size = {WHOLE, title.empty() ? 12 : 32}},
               {{"Title", title.empty() ? nothing : label}, {"Divider", line}});
}

}  // namespace chat
