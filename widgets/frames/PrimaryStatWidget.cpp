#include "widgets/frames/PrimaryStatWidget.h"

#include <algorithm>

#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double ICON = 44;
constexpr double MARGIN = 10;  // beside the widget, and between icon and texts
constexpr double NUMBER_HEIGHT = 42, LABEL_HEIGHT = 18;
constexpr double OVERLAP = 7;  // of the lines' empty edges: above the number, and between the two
constexpr double HEIGHT = NUMBER_HEIGHT + LABEL_HEIGHT - 2 * OVERLAP;
constexpr double BESIDE_TEXT = ICON + 3 * MARGIN;

struct Looks {
  Attributes number, label;
};

Looks looksOf(const PrimaryStatWidgetProps& props) {
  if (!props.textStyle) {
    return {textLook(font().Title, theme().TextEmphasis), textLook(font().CaptionHeader, theme().TextEmphasis)};
  }
  const Attributes both = {Font = props.textStyle->Font, TextColor = props.textStyle->Color};
  return {{both, TextSize = NUMBER_HEIGHT}, {both, TextSize = LABEL_HEIGHT}};
}

double widthOf(const std::string& text, const Attributes& look) {
  return TextUtility::GetTextWidth(text, *look.get(Font), *look.get(TextSize));
}

Element line(const std::string& text, const Attributes& look, double top, double height) {
  return TextLabel({look, Text = text, Position = {ICON + 2 * MARGIN, top}, Size = {WHOLE - BESIDE_TEXT, height},
                    TextXAlignment = Align::Start, FitText = true,
                    MaxTextSize = static_cast<int>(*look.get(TextSize))});
}

}  // namespace

Element PrimaryStatWidget(const PrimaryStatWidgetProps& props) {
  Looks looks = looksOf(props);
  const Color iconColor = props.textStyle ? props.textStyle->Color : theme().IconEmphasis;
  const auto shrink = [&props](Attributes& look, const std::string PrimaryStatWidgetProps::*text) {
    const double needed =
        std::max(widthOf(props.*text, look), props.neighbor ? widthOf(props.neighbor->*text, look) : 0);
    look = {look, TextSize = std::min((props.width - BESIDE_TEXT) / std::max(needed, 1.0), 1.0) * *look.get(TextSize)};
  };
  shrink(looks.number, &PrimaryStatWidgetProps::number);
  shrink(looks.label, &PrimaryStatWidgetProps::label);
  return Frame({Size = {props.width, HEIGHT}, props.attributes},
               {{"Icon", ImageLabel({Size = ICON, At = {MARGIN, HALF}, Image = props.icon, ImageColor = iconColor})},
                {"Number", line(props.number, looks.number, -OVERLAP, NUMBER_HEIGHT)},
                {"Label", line(props.label, looks.label, NUMBER_HEIGHT - 2 * OVERLAP, LABEL_HEIGHT)}});
}

double GetMinimumWidth(const PrimaryStatWidgetProps& props) {
  const Looks looks = looksOf(props);
  return std::max(widthOf(props.number, looks.number), widthOf(props.label, looks.label)) + BESIDE_TEXT;
}

}  // namespace widgets
