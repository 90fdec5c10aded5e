#include "widgets/texts/SectionHeader.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "packages/vuxel/Pointer.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double BUTTON_WIDTH = 90, BUTTON_HEIGHT = 24;
constexpr double GAP = 12;

struct SeeAllProps {
  Callback<void()> onSelected = {};
  bool operator==(const SeeAllProps&) const = default;
};

class SeeAll : public Component<SeeAllProps> {
  Element render() override {
    const char* const picture =
        _pointer.isPressed() ? "UniApp/9-slice/gr-btn-blue-3px-pressed" : "UniApp/9-slice/gr-btn-blue-3px";
    const Element label =
        TextLabel({Size = WHOLE, Padding = {8, 0}, Text = text("Feature.GamePage.ActionSeeAll"), TextSize = 18,
                   TextColor = Constants::Color::WHITE, FitText = true, MaxTextSize = 18});
    return ImageButton({_pointer.follow(), Size = {BUTTON_WIDTH, BUTTON_HEIGHT}, At = WHOLE, Image = picture,
                        SliceCenter = {3, 3, 4, 4}, Activated = [this] { props.onSelected(); }},
                       {{"Label", label}});
  }
  Pointer _pointer{*this};
};

}  // namespace

Element SectionHeader(const std::string& text, const Attributes& attributes) {
  return TextLabel({textLook(font().Header1, theme().TextEmphasis), Text = text, TextWrap = true, Size = {WHOLE, 0},
                    FitContent = Axis::Y, TextXAlignment = Align::Start, TextYAlignment = Align::Start, attributes});
}

Element SectionHeaderWithSeeAll(const std::string& text, const Callback<void()>& onSelected,
                                const Attributes& attributes) {
  return Frame({Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {0, 0, 0, 7}, attributes},
               {{"Title", SectionHeader(text, {Size = {WHOLE - (BUTTON_WIDTH + GAP), 0}})},
                {"SeeAll", make<SeeAll>({.onSelected = onSelected})}});
}

}  // namespace widgets
