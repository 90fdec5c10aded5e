#include "app/more/MoreList.h"

#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/frames/Line.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/texts/NumericalBadge.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double ROW_HEIGHT = 50;
constexpr double MARGIN_LEFT = 20, MARGIN_RIGHT = 10;
constexpr double TEXT_AFTER_ICON = 56;
constexpr double ARROW = 14;

double textStart(const MoreItem& item) { return item.icon.empty() ? MARGIN_LEFT : TEXT_AFTER_ICON; }

}  // namespace

void MorePageFrame::mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

Element MorePageFrame::render() {
  const Attributes padding =
      props.formFactor == FormFactor::WIDE ? Attributes{Padding = {60, 40}} : Attributes{Padding = {0, 20}};
  const Element column = ScrollingFrame(
      {Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Elastic = Pull::Always,
       Layout = Arrange::List, HorizontalAlignment = Align::Center, Gap = 20, padding},
      props.children);
  return make<widgets::PageWithTopBar>({.showSearch = false, .children = {{"Rows", column}}});
}

Element MorePageWithData(widgets::LoadingStateWrapperProps data) {
  data.renderOnLoading = [] { return Frame({Size = WHOLE}, {{"Bar", widgets::LoadingBarWithTheme()}}); };
  data.renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage;
  return make<MorePageFrame>({.children = {{"Content", make<widgets::LoadingStateWrapper>(std::move(data))}}});
}

Element MoreList(const MoreItems& items, int layoutOrder) {
  if (items.empty()) return nothing;
  Children rows;
  for (const MoreItem& item : items) {
    const std::string name(toText(item.itemType));
    const bool isLast = &item == &items.back();
    const double start = textStart(item);
    const Element line = widgets::Line({Position = {start, WHOLE - 1}, Size = {WHOLE - start, 1}});
    rows.push_back({name, Frame({Size = {WHOLE, ROW_HEIGHT}}, {{"Row", make<MoreItemContainer>({.item = item})},
                                                               {"Divider", isLast ? nothing : line}})});
  }
  return Column({LayoutOrder = layoutOrder}, std::move(rows));
}

void MoreItemContainer::mapState(const kelta::State& store, Props& props) {
  props.localUserId = store[slices::LocalUserId];
  props.formFactor = store[slices::FormFactor];
}

void MoreItemContainer::activate() {
  if (props.item.itemType == MoreItemType::LogOut && flags::UniAppStartupEnabled())
    return dispatch(actions::SetCentralOverlay{OverlayType::ConfirmSignOut});
  dispatch(thunks::NavigateDown, pageOfItem(props.item.itemType, props.localUserId, props.formFactor));
  if (props.item.itemType == MoreItemType::Catalog && flags::IsUniCatalogPageEnabled())
    events::CatalogEvents::MoreMenuButton(service<Analytics>().EventStream);
}

Element MoreItemContainer::render() {
  const MoreItem& item = props.item;
  if (item.itemType == MoreItemType::LogOut) return renderLogOut();
  const double start = textStart(item);
  const Element icon =
      ImageLabel({Size = 26, At = {MARGIN_LEFT, HALF}, Image = item.icon, ImageColor = theme().TextDefault});
  const Element label = TextLabel({textLook(font().Header2, theme().TextDefault), Text = text(item.textKey),
                                   Position = {start, 0}, Size = {WHOLE - (start + MARGIN_RIGHT + ARROW), WHOLE},
                                   TextXAlignment = Align::Start, TextEllipsis = true});
  const Element arrow =
      ImageLabel({Size = ARROW, At = {WHOLE - MARGIN_RIGHT, HALF}, Image = "UniApp/icons/navigation/pushRight_small",
                  ImageColor = theme().SecondaryDefault});
  return ImageButton(
      {_pointer.follow(), Size = {WHOLE, WHOLE - 1}, Activated = _activate,
       BackgroundColor = _pointer.isPressed() ? theme().BackgroundOnPress : theme().BackgroundDefault},
      {{"Icon", item.icon.empty() ? nothing : icon}, {"Text", label}, {"RightImage", arrow}, {"Badge", renderBadge()}});
}

Element MoreItemContainer::renderBadge() const {
  const int count = props.item.badgeCount;
  const Attributes place = {At = {WHOLE - (2 * MARGIN_RIGHT + ARROW), HALF}};
  if (props.item.itemType != MoreItemType::Events) return widgets::NumericalBadge(count, place);
  if (count <= 0) return nothing;
  return TextLabel(
      {textLook(font().Body, theme().TextMuted), Text = std::to_string(count), FitContent = Axis::XY, place});
}

Element MoreItemContainer::renderLogOut() {
  const Element button =
      make<widgets::GenericTextButton>({.themeSettings = widgets::SecondaryButtonRetheme(),
                                        .text = text(props.item.textKey),
                                        .onActivated = _activate,
                                        .attributes = {Size = WHOLE, MaxSize = {640, 10000}, At = HALF}});
  return Frame({Size = WHOLE, Padding = {24, 0}}, {{"LogOut", button}});
}

}  // namespace app
