#include "avatar/catalog/ItemDetails.h"

#include <algorithm>

#include "avatar/catalog/ItemFacts.h"
#include "avatar/catalog/ItemMenu.h"
#include "avatar/pages/slices.h"
#include "avatar/trading/BuyButton.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/ScreenShape.h"
#include "common/screen/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/sheets/PeekView.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double DETAILS_MARGIN = 20, NAME = 40, NAME_MARGIN = 24, BAR = NAME + BuyButton::HEIGHT + DETAILS_MARGIN,
                 MORE = BuyButton::HEIGHT + 10, TOP = 44;

Element sayGone() {
  return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.Catalog.Label.NoLongerAvailable"),
                    TextWrap = true, Size = WHOLE, Padding = DETAILS_MARGIN});
}

}  // namespace

void ItemDetails::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  props.status = thunks::FetchItemData.GetFetchingStatus(store, props.item);
  const PageInfo& top = getCurrentPage(store);
  props.isOneOfSeveral = std::ranges::count(*currentRoute(store), AppPage::ItemDetails, &PageInfo::name) > 1;
  props.isOnTop = top.name == AppPage::ItemDetails && top.detail == props.item.text();
  props.isTriedOn = store[slices::TryOn].item == props.item;
  const auto table = tableOnTop(store);
  props.isFullView = table && store[slices::AvatarPages].get(*table).isFullView;
  props.screen = store[slices::ScreenSize];
  props.topBarHeight = store[slices::TopBar].topBarHeight;
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
}

void ItemDetails::didMount() {
  (void)thunks::FetchItemData(service<Session>(), props.item);
  tryOn();
}

void ItemDetails::didUpdate(const Props& previous, const ItemDetailsState&) {
  if (props.isOnTop && !previous.isOnTop) tryOn();
}

void ItemDetails::willUnmount() {
  if (service<kelta::Store>().state()[slices::TryOn].item == props.item) dispatch(actions::ClearSelectedItem{});
}

void ItemDetails::tryOn() {
  if (props.isOnTop && !props.isTriedOn) (void)thunks::TryOn(service<Session>(), props.item);
}

void ItemDetails::follow(PeekViewState now) {
  setState(&ItemDetailsState::isOpen, now == PeekViewState::Full || now == PeekViewState::Extended);
  const bool isClosed = now == PeekViewState::Closed || now == PeekViewState::Hidden;
  if (isClosed || now == PeekViewState::Full)
    events::CatalogEvents::Details(service<Analytics>().EventStream, props.item.id, toText(props.item.type), !isClosed);
  if (!isClosed) return;
  dispatch(actions::ClearSelectedItem{});
  dispatch(thunks::CloseAllItemDetails);
}

Element ItemDetails::render() {
  const bool isUpright = orientationOf(props.screen) == DeviceOrientationMode::Portrait;
  const double width = isUpright ? props.screen.x : 0.4 * props.screen.x;
  // On a turned screen the site's message stands beside the sheet.
  const double top = isUpright ? props.topBarHeight : props.statusBarHeight + TOP;
  const Attributes place = {Position = {isUpright ? Length(0) : 0.6 * WHOLE, top}, Size = {width, WHOLE - top}};
  // The name stands at the sheet's lower edge until there is room for the facts, which begin with it.
  const auto gone = _opened.map([](double percent) { return std::min(6 * percent, 1.0); });
  const Element name =
      TextLabel({fittingLook(font().Header1, theme().TextEmphasis), Text = props.known ? props.known->name : "",
                 TextTransparency = gone, Size = WHOLE, TextXAlignment = Align::Start, MinTextSize = 12});
  const Element bar =
      Frame({Size = WHOLE},
            {{"Name", Frame({Size = {WHOLE, NAME}, Padding = {NAME_MARGIN, 0, NAME_MARGIN, 6},
                             BackgroundColor = theme().BackgroundDefault, BackgroundFade = gone.map([](double top) {
                               return Fade{top, 0};
                             })},
                            {{"Text", name}})},
             {"Actions",
              Frame({Position = {0, NAME}, Size = {WHOLE, BAR - NAME},
                     Padding = {DETAILS_MARGIN, 0, DETAILS_MARGIN, DETAILS_MARGIN},
                     BackgroundColor = theme().BackgroundDefault},
                    {{"More", Frame({Size = BuyButton::HEIGHT}, {{"Button", make<ItemMenu>({.item = props.item})}})},
                     {"Buy", Frame({Position = {MORE, 0}, Size = {WHOLE - MORE, BuyButton::HEIGHT}},
                                   {{"Button", make<BuyButton>({.item = props.item,
                                                                .width = width - 2 * DETAILS_MARGIN - MORE})}})}})}});
  const auto draw = [item = props.item, width] { return make<ItemFacts>({.item = item, .width = width}); };
  const auto isGone = [this] { return props.known && props.known->isGone; };
  const auto retry = [this] { return thunks::FetchItemData(service<Session>(), props.item); };
  const Element facts = make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.known && props.known->hasDetails ? RetrievalStatus::Done : props.status,
       .renderOnLoaded = draw,
       .renderOnLoading = draw,
       .renderOnFailed = [isGone, retry] { return isGone() ? sayGone() : widgets::EmptyStatePage(retry); },
       .debugName = "ItemDetails"});
  const bool isOpen = props.isOneOfSeveral || props.isLinked;
  const Element sheet =
      make<widgets::PeekView>({.briefViewContentHeight = BAR,
                               .bottomDockedContainerHeight = BAR,
                               .bottomDockedContainerContent = bar,
                               .mountAsFullView = isOpen,
                               .mountAnimation = !isOpen,
                               .canDragFullViewToBrief = true,
                               .viewStateChanged = [this](PeekViewState now, PeekViewState) { follow(now); },
                               .briefToFullTransitionPercent = [this](double percent) { _opened.set(percent); },
                               .children = {{"Facts", facts}}});
  return Frame({Size = WHOLE, Visible = !props.isFullView},
               {{"Place", Frame({place, ClipsDescendants = true}, {{"Sheet", sheet}})},
                {"Top", state.isOpen ? renderTop(width) : nothing}});
}

Element ItemDetails::renderTop(double width) {
  constexpr double BUTTON = 36;
  const auto leave = [this] {
    const bool isAndroid = service<kelta::Store>().state()[slices::Platform] == engine::Platform::Android;
    isAndroid ? dispatch(thunks::NavigateBackUp) : dispatch(thunks::NavigateBack);
  };
  const Element icon =
      ImageLabel({Size = WHOLE, ImageColor = theme().SystemPrimaryDefault,
                  Image = props.isOneOfSeveral ? "UniApp/icons/navigation/pushBack" : "UniApp/icons/navigation/close"});
  return Frame({Position = {WHOLE - width, 0}, Size = {width, props.statusBarHeight + TOP}, Active = true,
                BackgroundColor = theme().BackgroundDefault},
               {{"Back", ImageButton({Size = BUTTON, Position = {15, props.statusBarHeight + (TOP - BUTTON) / 2},
                                      Activated = leave},
                                     {{"Icon", icon}})}});
}

}  // namespace avatar
