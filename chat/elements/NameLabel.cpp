#include "chat/elements/NameLabel.h"

#include <algorithm>

#include "chat/elements/TextSizes.h"
#include "common/text/Text.h"

namespace chat {

using namespace vuxel;

Element NameLabel::renderAlias(const Attributes& nameLook) const {
  constexpr double LEAST = 40;  // for a part of an alias
  const Attributes look = textLook(sized(ChatText::Body, font().Body), theme().TextDefault);
  const auto widthOf = [](const std::string& words, const Attributes& face) {
    return TextUtility::GetTextWidth(words, *face.get(Font), *face.get(TextSize));
  };
  const double left = widthOf(props.name, nameLook) + props.gap, least = std::min(widthOf(props.alias, look), LEAST);
  return TextLabel({look, Text = props.alias, Position = {left, 0}, Size = {WHOLE - left, WHOLE},
                    Visible = _width.map([=](double width) { return width - left >= least; }),
                    TextXAlignment = Align::Start, TextEllipsis = true});
}

Element NameLabel::render() {
  const Attributes look =
      fittingLook(sized(ChatText::Body, props.isBold ? font().Header2 : font().Body), theme().TextEmphasis);
  const auto measure = [this](Object& label) { _width.set(label.get(SizeOnScreen).x); };
  return TextLabel(
      {look, Text = props.name, TextXAlignment = Align::Start, changed(SizeOnScreen) = measure, props.attributes},
      {{"Alias", props.alias.empty() ? nothing : renderAlias(look)}});
}

}  // namespace chat
