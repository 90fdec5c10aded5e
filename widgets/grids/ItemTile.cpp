#include "widgets/grids/ItemTile.h"

#include <algorithm>
#include <cmath>

#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "common/text/Text.h"
#include "engine/text/Boundaries.h"
#include "widgets/pictures/LoadableImage.h"
#include "widgets/pictures/Shimmer.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double INNER_PADDING = 10;

double lineHeight() { return font().BaseSize * font().Header2.RelativeSize; }

}  // namespace

double sizeOfItemName(const std::string& name, double width) {
  const double size = std::floor(lineHeight());  // that texts of this height really have
  double longest = 1;
  std::size_t begin = 0;
  for (const std::size_t end : engine::lineBreaks(name)) {  // Japanese and Thai have no blanks between words
    const std::string_view word = TextUtility::RightTrim(std::string_view(name).substr(begin, end - begin));
    longest = std::max(longest, TextUtility::GetTextWidth(word, font().Header2.Font, size));
    begin = end;
  }
  const double fitting = std::floor(size * width / longest);
  const bool isBroken = fitting < font().BaseSize * font().Footer.RelativeSize;  // so it may as well be larger
  return isBroken ? font().BaseSize * font().Header2.RelativeMinSize : std::min(fitting, lineHeight());
}

double heightOfItemTile(double width, double footerHeight) {
  return width + INNER_PADDING + 2 * lineHeight() + (footerHeight > 0 ? INNER_PADDING + footerHeight : 0);
}

Element ItemTileIcon(const std::string& image) {
  return make<LoadableImage>({.image = image,
                              .useShimmerAnimationWhileLoading = true,
                              .attributes = {Size = WHOLE, BackgroundColor = theme().PlaceHolder}});
}

Element ItemTileName(const std::optional<std::string>& name, const Attributes& attributes) {
  if (!name) {
    return Column({Gap = 10}, {{"First", ShimmerPanel({Size = {0.8 * WHOLE, 16}})},
                               {"Second", ShimmerPanel({Size = {HALF, 16}, LayoutOrder = 1})}});
  }
  return TextLabel({textLook(font().Header2, theme().TextEmphasis), Text = *name, Size = WHOLE, TextEllipsis = true,
                    TextXAlignment = Align::Start, TextYAlignment = Align::Start, attributes});
}

Element ItemTile::renderPicture() {
  constexpr double MARGIN = 4, MARK = 16;
  Element status = nothing, restriction = nothing;
  if (props.status) {
    const bool isUrgent = props.status->isUrgent;
    status = TextLabel({textLook(font().Footer, isUrgent ? Constants::Color::WHITE : theme().SystemPrimaryContent),
                        Text = props.status->text, Position = MARGIN, FitContent = Axis::XY, Padding = {6, 2},
                        BackgroundColor = isUrgent ? theme().Alert : theme().SystemPrimaryDefault});
  }
  const auto sign = [](const char* image) {
    return ImageLabel({Size = MARK, Image = image, ImageColor = theme().IconEmphasis});
  };
  const auto corner = [](double side, Children signs) {
    return Row(
        {Size = {0, MARK + 4}, FitContent = Axis::X, At = {side * WHOLE + (1 - 2 * side) * MARGIN, WHOLE - MARGIN},
         Padding = {4, 0}, Gap = 2, VerticalAlignment = Align::Center, BackgroundColor = theme().BackgroundUIDefault},
        std::move(signs));
  };
  if (props.restriction != TileRestriction::None) {
    const Element number =
        TextLabel({textLook(font().Footer, theme().TextEmphasis), Text = "#", FitContent = Axis::XY});
    restriction = corner(0, {{"Icon", sign("UniApp/icons/status_item_limited")},
                             {"Number", props.restriction == TileRestriction::LimitedUnique ? number : nothing}});
  }
  const Element bundle = props.isBundle ? corner(1, {{"Icon", sign("UniApp/icons/more_inventory")}}) : nothing;
  return Frame({Size = props.size.x},
               {{"Image", ItemTileIcon(props.thumbnail)},
                {"Status", status},
                {"Restriction", restriction},
                {"Bundle", bundle},
                {"Selection", props.isSelected ? ImageLabel({Size = WHOLE, buttonStroke(theme().Success)}) : nothing}});
}

Element ItemTile::render() {
  const bool isWrapped = props.name && props.titleTextLineCount > 1;
  const Attributes look = isWrapped ? Attributes{TextSize = sizeOfItemName(*props.name, props.size.x), TextWrap = true}
                                    : Attributes{FitText = true, MaxTextSize = lineHeight(),
                                                 MinTextSize = font().BaseSize * font().Footer.RelativeSize};
  const double nameHeight = lineHeight() * props.titleTextLineCount;
  const double nameTop = props.size.x + INNER_PADDING, footTop = nameTop + nameHeight + INNER_PADDING;
  if (props.titleTextLineCount == 0) {
    return ImageButton({Size = props.size.x, PressTint = false, Activated = [this] { props.onActivated(); }},
                       {{"Icon", renderPicture()}});
  }
  return ImageButton(
      {Size = {props.size.x, props.size.y}, PressTint = false, Activated = [this] { props.onActivated(); }},
      {{"Icon", renderPicture()},
       {"Name",
        Frame({Position = {0, nameTop}, Size = {WHOLE, nameHeight}}, {{"Text", ItemTileName(props.name, look)}})},
       {"Footer", Frame({Position = {0, footTop}, Size = {WHOLE, std::max(props.size.y - footTop, 0.0)}},
                        {{"Content", props.footer}})}});
}

}  // namespace widgets
