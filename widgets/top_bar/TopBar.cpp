#include "widgets/top_bar/TopBar.h"

#include <algorithm>

#include "common/account/Tokka.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/AppPageProperties.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/BarSizes.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "common/search/actions.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Tasks.h"
#include "engine/layout/Layouter.h"
#include "widgets/texts/NumericalBadge.h"
#include "widgets/top_bar/SearchBar.h"
#include "widgets/top_bar/SiteMessageBanner.h"

namespace widgets {

using namespace vuxel;
using Constants::SearchTypes;

namespace {

constexpr double BAR = Constants::TOP_BAR_SIZE, ICON = 36, SEARCH = 266;

constexpr double ROOM_FOR_SEARCH = 900;  // a turned phone is narrower: its title would lie below the search

struct Metrics {
  double right, gap, button, backLeft;
};
constexpr Metrics NARROW{.right = 13, .gap = 2, .button = 34, .backLeft = 16};
constexpr Metrics WIDE{.right = 12, .gap = 3, .button = 44, .backLeft = 20};

}  // namespace

void TopBar::mapState(const kelta::State& store, Props& props) {
  // What lies over a page leaves that its title.
  const Route& route = currentRoute(store);
  std::size_t pages = route->size();
  while (pages > 1 && AppPageProperties((*route)[pages - 1].name).renderUnderlyingPage) --pages;
  props.place = {.rootPage = route->front().name,
                 .page = (*route)[pages - 1].name,
                 .hasPageBelow = pages > 1 && route->back().name != AppPage::GameDetail};  // whose sheet goes first
  props.isWide = store[slices::FormFactor] == FormFactor::WIDE && store[slices::ScreenSize].x >= ROOM_FOR_SEARCH;
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
  props.notificationCount = store[slices::NotificationBadgeCounts].TopBarNotificationIcon;
}

void TopBar::didUpdate(const Props& previous, const TopBarState&) {
  if (previous.place.page != props.place.page) setState(&TopBarState::isSearching, false);
  reportHeight();
}

// A page that is out of sight may be wider than the one that is seen. And before the message is measured, the height
// would hold for a moment only, and lists that stand at their end would move.
void TopBar::reportHeight() const {
  if (!_box || !engine::isShown(*_box) || (hasMessage() && !state.messageHeight)) return;
  dispatch(actions::SetTopBarHeight{props.statusBarHeight + BAR + state.messageHeight.value_or(0)});
}

Element TopBar::render() {
  const auto* const own = findContext<AppPage>();  // in the newer navigator, where two pages are seen at a time
  if (!_place || !own || *own == props.place.page) _place = props.place;
  const double height = props.statusBarHeight + BAR;
  const bool isSearching = state.isSearching || props.keyword;
  const bool isCovered = isSearching && isCompact();
  const bool isSearchOpen = hasSearch() && (!isCompact() || isSearching);
  const Element bar = Frame({Position = {0, props.statusBarHeight}, Size = {WHOLE, BAR}},
                            {{"Title", isCovered ? nothing : renderTitle()},
                             {"Back", isCovered ? nothing : renderBack()},
                             {"Buttons", isCovered ? nothing : renderButtons()},
                             {"Search", isSearchOpen ? renderSearch() : nothing}});
  const auto measured = [this](Object& banner) {
    setState(&TopBarState::messageHeight, std::optional(banner.get(SizeOnScreen).y));
  };
  const Element message =
      make<SiteMessageBanner>({.attributes = {Position = {0, height}, changed(SizeOnScreen) = measured}});
  // What is typed into the bar is the only thing that counts until the search is left.
  const Element shade = ImageButton({Position = {0, height}, Size = {WHOLE, 4000}, PressTint = false,
                                     BackgroundColor = theme().Overlay, Activated = [cancel = _cancel] { cancel(); }});
  return Frame({Size = {WHOLE, height}, BackgroundColor = theme().BackgroundDefault, ZIndex = props.zIndex, Ref = _box,
                Active = flags::UniAppTopBarFixedAbleToRotateAvatar()},
               {{"Bar", bar},
                {"SiteMessage", hasMessage() ? message : nothing},
                {"Shade", state.isSearching ? shade : nothing}});
}

Element TopBar::renderBack() {
  if (!props.showBackButton.value_or(_place->hasPageBelow)) return nothing;
  const bool isCustom = flags::UniAppTopBarCustomBackButton();
  const Element icon =
      ImageLabel({Size = ICON, Position = {(props.isWide ? WIDE : NARROW).backLeft, HALF}, AnchorPoint = {0, 0.5},
                  Image = isCustom ? props.backButtonImage : TopBarProps().backButtonImage,
                  ImageColor = theme().SystemPrimaryDefault});
  return ImageButton({Size = {72, WHOLE}, PressTint = false, Activated = [this] { goBack(); }}, {{"Icon", icon}});
}

Element TopBar::renderTitle() {
  std::string shown = props.titleText;
  if (shown.empty()) {
    const std::string& own = AppPageProperties(_place->page).nameLocalizationKey;
    const std::string& key = own.empty() ? AppPageProperties(_place->rootPage).nameLocalizationKey : own;
    if (!key.empty()) shown = text(key);
  }
  constexpr double LEAST = 84, MARGIN = 4;
  const int buttons = (props.showSearch ? 1 : 0) + (props.showBuyTokka ? 1 : 0) + (props.showNotifications ? 1 : 0);
  const double theirs = isCompact() ? NARROW.right + buttons * (NARROW.button + NARROW.gap) + MARGIN : 0;
  const double beside = std::max(LEAST, theirs);
  return TextLabel({fittingLook(font().Header1, theme().TextEmphasis), Text = shown, Size = {WHOLE - 2 * beside, WHOLE},
                    Position = {beside, 0}, MinTextSize = font().BaseSize * font().Body.RelativeMinSize});
}

// While something is typed, a tap on it only ends that.
Element TopBar::renderButton(std::string_view image, int order, void (TopBar::*press)(), const Element& badge) {
  const bool isCurrency = image == Constants::ColorTokkaIcon();
  const Color tint = isCurrency && flags::IsTokkaHexIconEnabled() ? Color(1, 1, 1) : theme().SystemPrimaryDefault;
  const Element icon =
      ImageLabel({Size = ICON, At = HALF, Image = std::string(image), ImageColor = tint}, {{"Badge", badge}});
  return ImageButton({Size = {(props.isWide ? WIDE : NARROW).button, WHOLE}, LayoutOrder = order, PressTint = false,
                      Activated = [this, press] { state.isSearching ? cancelSearch() : (this->*press)(); }},
                     {{"Icon", icon}});
}

Element TopBar::renderButtons() {
  const Metrics& metrics = props.isWide ? WIDE : NARROW;
  const Element badge = NumericalBadge(props.notificationCount, {Position = {HALF, HALF + 3}, AnchorPoint = {0, 1}});
  Children buttons;
  const auto add = [&](const char* name, bool isShown, const Element& button) {
    if (isShown) buttons.push_back({name, button});
  };
  add("Avatar", props.showAvatarButton, renderButton("UniApp/icons/menu/avatar_on", 2, &TopBar::openAvatarEditor));
  add("Catalog", props.showCatalogButton, renderButton("UniApp/icons/Catalog", 2, &TopBar::openCatalog));
  add("Search", hasSearch(),
      isCompact() ? renderButton("UniApp/icons/ic-search-new", 3, &TopBar::beginSearch)
                  : Frame({Size = {SEARCH, WHOLE}, LayoutOrder = 3}));  // room for it
  add("Tokka", props.showBuyTokka, renderButton(Constants::ColorTokkaIcon(), 4, &TopBar::buyTokka));
  add("Notifications", hasNotifications(),
      renderButton("UniApp/icons/GameDetails/notificationsOn", 5, &TopBar::openNotifications, badge));
  return Row({Size = {WHOLE - metrics.right, WHOLE}, HorizontalAlignment = Align::End, Gap = metrics.gap},
             std::move(buttons));
}

// It stays the same box while the device turns and somebody types.
Element TopBar::renderSearch() {
  const int buttonsBeside = (props.showBuyTokka ? 1 : 0) + (hasNotifications() ? 1 : 0);
  const double right = WIDE.right + buttonsBeside * (WIDE.button + WIDE.gap) + SEARCH;
  const Attributes place =
      isCompact() ? Attributes{Size = WHOLE} : Attributes{Size = {SEARCH - 6, WHOLE}, Position = {WHOLE - right, 0}};
  const char* const key =
      isForCatalog() ? "Search.GlobalSearch.Example.SearchCatalog" : "Search.GlobalSearch.Example.SearchGames";
  const auto focused = [this] {
    reportSearch("focus");
    beginSearch();
  };
  return make<SearchBar>({.placeholderText = text(key),
                          .initialSearchText = props.keyword.value_or(""),
                          .isPhone = isCompact(),
                          .onFocused = focused,
                          .cancelSearch = props.keyword ? _leave : _cancel,
                          .confirmSearch = _search,
                          .attributes = place});
}

bool TopBar::hasSearch() const { return props.showSearch && policy().getSearchBar(); }
bool TopBar::hasNotifications() const { return props.showNotifications && policy().getNotifications(); }
bool TopBar::hasMessage() const { return flags::UniAppSiteMessageBannerEnabled() && policy().getSiteMessageBanner(); }

bool TopBar::isForCatalog() const {
  return props.searchType == SearchTypes::Catalog && flags::IsUniCatalogPageEnabled();
}

void TopBar::reportSearch(std::string_view act, const std::string* keyword) const {
  events::search(service<Analytics>().EventStream, isForCatalog() ? "catalog" : "games", act,
                 keyword ? std::optional<std::string_view>(*keyword) : std::nullopt);
}

void TopBar::goBack() {
  if (props.onBackButtonActivated) return props.onBackButtonActivated();
  if (service<kelta::Store>().state()[slices::Platform] == engine::Platform::IOS) {
    dispatch(thunks::NavigateBack);
  } else {
    dispatch(thunks::NavigateBackUp);
  }
}

void TopBar::open(PageInfo page) { dispatch(thunks::NavigateDown, std::move(page)); }

void TopBar::buyTokka() {
  open({.name = AppPage::PurchaseTokka});
  events::buttonClick(service<Analytics>().EventStream, toText(props.place.rootPage), "tokka");
}

void TopBar::openNotifications() {
  open({.name = AppPage::Notifications});
  events::nsOpenContent(service<Analytics>().EventStream, toText(props.place.rootPage), props.notificationCount);
}

void TopBar::openAvatarEditor() {
  dispatch(thunks::NavigateToRoute, makeRoute({PageInfo{.name = AppPage::AvatarEditor}}));
}

void TopBar::openCatalog() {
  if (flags::IsUniCatalogPageEnabled()) {
    open({.name = AppPage::Catalog});
    events::avatarToCatalogButton(service<Analytics>().EventStream);
  } else {
    open(webPage(StaticUrlPatterns::catalog(), AppPageProperties(AppPage::Catalog).nameLocalizationKey));
  }
}

void TopBar::beginSearch() { setState(&TopBarState::isSearching, true); }

void TopBar::cancelSearch() {
  reportSearch("cancel");
  setState(&TopBarState::isSearching, false);
}

// Each search is a page of its own: below a tab's first page, or else in place of the page on top.
void TopBar::search(const std::string& keyword) {
  const std::string searchUuid = engine::guid();
  dispatch(actions::SetSearchType{searchUuid, props.searchType});
  dispatch(actions::SetSearchParameters{searchUuid, {.searchKeyword = keyword, .isKeywordSuggestionEnabled = true}});
  reportSearch("search", &keyword);
  setState(&TopBarState::isSearching, false);
  const bool isFirst = isForCatalog() ? props.place.page == AppPage::Catalog || props.place.page == AppPage::ItemDetails
                                      : currentRoute(service<kelta::Store>().state())->size() == 1;
  PageInfo page{.name = AppPage::SearchPage, .detail = searchUuid};
  if (isFirst) {
    open(std::move(page));
  } else {
    dispatch(thunks::NavigateSideways, std::move(page));
  }
}

}  // namespace widgets
