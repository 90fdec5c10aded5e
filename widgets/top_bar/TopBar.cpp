#include "widgets/top_bar/TopBar.h"

#include "common/account/Tokka.h"
#include "common/account/slices.h"
#include "common/configuration/FlagSettings.h"
#include "common/configuration/PolicyProvider.h"
#include "common/configuration/Settings.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/AppPageProperties.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "common/search/actions.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Tasks.h"
#include "widgets/texts/NumericalBadge.h"
#include "widgets/top_bar/SearchBar.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double BAR = 44, ICON = 36, SITE_MESSAGE = 36;
constexpr double ROOM_FOR_SEARCH = 900;  // a turned phone is narrower: its title would lie below the search

}  // namespace

void TopBar::mapState(const kelta::State& store, Props& props) {
  // What lies over a page leaves that its title.
  const Route& route = currentRoute(store);
  std::size_t pages = route->size();
  while (pages > 1 && AppPageProperties((*route)[pages - 1].name).renderUnderlyingPage) --pages;
  props.rootPage = route->front().name;
  props.page = (*route)[pages - 1].name;
  props.hasPageBelow = pages > 1;
  props.isWide = store[slices::FormFactor] == FormFactor::WIDE && store[slices::ScreenSize].x >= ROOM_FOR_SEARCH;
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
  props.notificationCount = store[slices::NotificationBadgeCounts].TopBarNotificationIcon;
  props.siteMessage = store[slices::SiteMessage];
}

void TopBar::didUpdate(const Props& previous, const TopBarState&) {
  if (previous.page != props.page && state.isSearching) setState(&TopBarState::isSearching, false);
  reportHeight();
}

void TopBar::reportHeight() const {
  dispatch(actions::SetTopBarHeight{props.statusBarHeight + BAR + (props.siteMessage ? SITE_MESSAGE : 0)});
}

Element TopBar::render() {
  const bool hasBack = props.showBackButton.value_or(props.hasPageBelow);
  const Element back = ImageButton(
      {Size = {72, WHOLE}, PressTint = false, Activated = [this] { goBack(); }},
      {{"Icon", ImageLabel({Size = ICON, Position = {props.isWide ? 20 : 8, HALF}, AnchorPoint = {0, 0.5},
                            Image = "UniApp/icons/navigation/pushBack", ImageColor = theme().SystemPrimaryDefault})}});
  const bool coversBar = state.isSearching && !props.isWide;
  const Element content =
      coversBar
          ? renderSearch(0, true)
          : Fragment({{"Title", renderTitle()}, {"Back", hasBack ? back : nothing}, {"Buttons", renderButtons()}});
  // What is typed into the bar is the only thing that counts until the search is left.
  const Element shade =
      ImageButton({Position = {0, props.statusBarHeight + BAR}, Size = {WHOLE, 4000}, PressTint = false,
                   BackgroundColor = theme().Overlay, Activated = [this] { _cancel(); }});
  return Frame({Size = {WHOLE, props.statusBarHeight + BAR}, BackgroundColor = theme().BackgroundDefault, ZIndex = 2,
                Active = true},
               {{"Bar", Frame({Position = {0, props.statusBarHeight}, Size = {WHOLE, BAR}}, {{"Content", content}})},
                {"SiteMessage", props.siteMessage ? renderSiteMessage() : nothing},
                {"Shade", state.isSearching ? shade : nothing}});
}

Element TopBar::renderTitle() {
  std::string shown = props.titleText;
  if (shown.empty()) {
    const std::string& own = AppPageProperties(props.page).nameLocalizationKey;
    const std::string& key = own.empty() ? AppPageProperties(props.rootPage).nameLocalizationKey : own;
    if (!key.empty()) shown = text(key);
  }
  constexpr double BESIDE = 84;  // for the buttons
  return TextLabel({textLook(font().Header1, theme().TextEmphasis), Text = shown, Size = {WHOLE - 2 * BESIDE, WHOLE},
                    Position = {BESIDE, 0}, FitText = true, MinTextSize = font().BaseSize * font().Body.RelativeSize,
                    MaxTextSize = font().BaseSize * font().Header1.RelativeSize, TextEllipsis = true});
}

Element TopBar::renderButtons() {
  const bool isWide = props.isWide;
  const auto button = [&](std::string_view image, int order, std::function<void()> press,
                          const Element& badge = nothing, bool isTinted = true) {
    const Element icon = ImageLabel({Size = ICON, At = HALF, Image = std::string(image),
                                     ImageColor = isTinted ? theme().SystemPrimaryDefault : Color(1, 1, 1)},
                                    {{"Badge", badge}});
    return ImageButton(
        {Size = {isWide ? 44 : 34, WHOLE}, LayoutOrder = order, PressTint = false, Activated = std::move(press)},
        {{"Icon", icon}});
  };
  const bool hasSearch = props.showSearch && policy().getSearchBar();
  const Element search =
      isWide ? Frame({Size = {266, WHOLE}, LayoutOrder = 3}, {{"Bar", renderSearch(260, false)}})
             : button("UniApp/icons/ic-search-new", 3, [this] { setState(&TopBarState::isSearching, true); });
  const Element badge = NumericalBadge(props.notificationCount, {Position = HALF, AnchorPoint = {0, 1}});
  const bool hasNotifications = props.showNotifications && policy().getNotifications();
  return Row(
      {Size = {WHOLE - (isWide ? 12 : 13), WHOLE}, HorizontalAlignment = Align::End, Gap = isWide ? 3 : 2},
      {{"Search", hasSearch ? search : nothing},
       {"Tokka", props.showBuyTokka ? button(
                                          Constants::ColorTokkaIcon(), 4, [this] { open(AppPage::PurchaseTokka); },
                                          nothing, !FlagSettings::IsTokkaHexIconEnabled())
                                    : nothing},
       {"Notifications", hasNotifications ? button(
                                                "UniApp/icons/GameDetails/notificationsOn", 5,
                                                [this] { open(AppPage::Notifications); }, badge)
                                          : nothing}});
}

Element TopBar::renderSearch(double width, bool isPhone) {
  const auto key = props.searchType == Constants::SearchTypes::Catalog ? "Search.GlobalSearch.Example.SearchCatalog"
                                                                       : "Search.GlobalSearch.Example.SearchGames";
  const auto focused = [this] { setState(&TopBarState::isSearching, true); };
  return make<SearchBar>({.placeholderText = text(key),
                          .isPhone = isPhone,
                          .onFocused = focused,
                          .cancelSearch = _cancel,
                          .confirmSearch = _search,
                          .attributes = isPhone ? Attributes{Position = {12, 4}, Size = {WHOLE - 24, 36}}
                                                : Attributes{At = {0, HALF}, Size = {width, 32}}});
}

Element TopBar::renderSiteMessage() {
  return TextLabel({textLook(font().CaptionBody, theme().SystemPrimaryContent), Text = *props.siteMessage,
                    Position = {0, props.statusBarHeight + BAR}, Size = {WHOLE, SITE_MESSAGE}, Padding = {12, 2},
                    BackgroundColor = theme().SystemPrimaryDefault, TextWrap = true, TextEllipsis = true});
}

void TopBar::goBack() {
  if (props.onBackButtonActivated) return props.onBackButtonActivated();
  if (service<kelta::Store>().state()[slices::Platform] == engine::Platform::IOS) {
    dispatch(thunks::NavigateBack);
  } else {
    dispatch(thunks::NavigateBackUp);
  }
}

void TopBar::open(AppPage page) { dispatch(thunks::NavigateDown, PageInfo{.name = page}); }

// Each search is a page of its own; a new one on a page of results takes its place.
void TopBar::search(const std::string& keyword) {
  const std::string searchUuid = engine::guid();
  dispatch(actions::SetSearchType{searchUuid, props.searchType});
  dispatch(actions::SetSearchParameters{searchUuid, {.searchKeyword = keyword, .isKeywordSuggestionEnabled = true}});
  const PageInfo page{.name = AppPage::SearchPage, .detail = searchUuid};
  if (props.page == AppPage::SearchPage) {
    dispatch(thunks::NavigateSideways, page);
  } else {
    dispatch(thunks::NavigateDown, page);
  }
  _cancel();
}

}  // namespace widgets
