#include "chat/elements/NameLabel.h"

#include "chat/elements/TextSizes.h"
#include "common/text/Text.h"

namespace chat {

using namespace vuxel;

Element NameLabel(const NameLabelProps& props) {
  const Attributes look =
      fittingLook(sized(ChatText::Body, props.isBold ? font().Header2 : font().Body), theme().TextEmphasis);
  const double left = TextUtility::GetTextWidth(props.name, *look.get(Font), *look.get(TextSize)) + props.gap;
  const Element alias = TextLabel({textLook(sized(ChatText::Body, font().Body), theme().TextDefault),
                                   Text = props.alias, Position = {left, 0}, Size = {WHOLE - left, WHOLE},
                                   TextXAlignment = Align::Start, TextEllipsis = true});
  return TextLabel({look, Text = props.name, TextXAlignment = Align::Start, props.attributes},
                   {{"Alias", props.alias.empty() ? nothing : alias}});
}

}  // namespace chat
