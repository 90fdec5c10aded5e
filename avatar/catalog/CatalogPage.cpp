#include "avatar/catalog/CatalogPage.h"

#include "avatar/catalog/CatalogGrid.h"
#include "avatar/frame/TokkaBalance.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/wardrobe/detailsPages.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/actions.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/reports/events.h"
#include "common/screen/ScreenShape.h"
#include "common/screen/slices.h"
#include "common/search/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/TabStrip.h"
#include "widgets/top_bar/TopBar.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double BAR = 40;

// Where the list lies: below the figure, or to its left.
struct Area {
  Attributes place, scene;
  double width;
};
Area areaOf(Vector2 screen, double topBarHeight) {
  constexpr double BESIDE = 0.6;
  if (orientationOf(screen) == DeviceOrientationMode::Portrait)
    return {{Position = {0, HALF}, Size = {WHOLE, HALF}},
            {Position = {0, topBarHeight}, Size = {WHOLE, HALF - topBarHeight}},
            screen.x};
  return {{Position = {0, topBarHeight}, Size = {BESIDE * WHOLE, WHOLE - topBarHeight}},
          {Position = {BESIDE * WHOLE, topBarHeight}, Size = {(1 - BESIDE) * WHOLE, WHOLE - topBarHeight}},
          BESIDE * screen.x};
}

Element topBar(const Callback<void()>& goBack) {
  return make<widgets::TopBar>({.onBackButtonActivated = goBack,
                                .showAvatarButton = true,
                                .showSearch = true,
                                .searchType = Constants::SearchTypes::Catalog,
                                .forceCompactMode = true});
}

}  // namespace

void CatalogPage::mapState(const kelta::State& store, Props& props) {
  props.place = openPlace(store, PageTable::Catalog);
  props.status = thunks::FetchCatalogSort.GetFetchingStatus(store, props.place.text());
  props.isFullView = store[slices::AvatarPages].get(PageTable::Catalog).isFullView;
  props.screen = store[slices::ScreenSize];
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

void CatalogPage::open(PagePlace place) const {
  dispatch(thunks::OpenCategory, service<Analytics>().EventStream, PageTable::Catalog, place);
}

Promise<Done> CatalogPage::fetch() const {
  const Category& category = categoryAt(PageTable::Catalog, props.place);
  return thunks::FetchCatalogSort(service<Session>(), props.place.text(), category.apiCategory,
                                  category.apiSubcategory);
}

Element CatalogPage::renderBar(const std::vector<Category>& entries, int selected, Callback<void(int)> select) {
  Children buttons;
  for (int number = 1; number <= static_cast<int>(entries.size()); ++number) {
    const bool isOpen = number == selected;
    const Element line = Frame({Size = {WHOLE - 24, 2}, At = {HALF, WHOLE}, BackgroundColor = theme().TextEmphasis});
    buttons.push_back(
        {std::to_string(number),
         TextButton({textLook(font().Header2, isOpen ? theme().TextEmphasis : theme().TextMuted), Size = {0, WHOLE},
                     Text = text(entries[static_cast<std::size_t>(number) - 1].title), FitContent = Axis::X,
                     Padding = {12, 0}, Activated = [select, number] { select(number); }},
                    {{"Line", isOpen ? line : nothing}})});
  }
  return ScrollingFrame(
      {Size = {WHOLE, BAR}, FitCanvas = Axis::X, ScrollAxis = Axis::X, ScrollBarThickness = 0, Layout = Arrange::List,
       FillDirection = Axis::X, BackgroundColor = theme().BackgroundUIDefault},
      std::move(buttons));
}

Element CatalogPage::render() {
  const std::vector<Category>& categories = categoriesOf(PageTable::Catalog);
  const std::vector<Category>& tabs = categories[static_cast<std::size_t>(props.place.category) - 1].tabs;
  const double head = BAR + (tabs.empty() ? 0 : BAR);
  const Area area = areaOf(props.screen, props.topBarHeight);
  const std::string list = props.place.text();
  const Element grid = make<CatalogGrid>(
      {.list = list, .width = area.width, .status = props.status, .onFetch = [this] { return fetch(); }});
  const Element tabBar = renderBar(tabs, props.place.tab, [this](int tab) { open({props.place.category, tab}); });
  const auto goBack = [this] {
    dispatch(thunks::CatalogNavigateBack);
    events::AvatarEvents::BackFromCatalog(service<Analytics>().EventStream);
  };
  return Frame(
      {Size = WHOLE},
      {{"Panel",
        Frame({area.place, BackgroundColor = theme().BackgroundDefault, Active = true, Visible = !props.isFullView},
              {{"Categories", renderBar(categories, props.place.category,
                                        [this](int category) {
                                          open({category, 0});
                                        })},
               {"Tabs", tabs.empty() ? nothing
                                     : Frame({Position = {0, BAR}, Size = {WHOLE, BAR}},
                                             {{std::to_string(props.place.category), tabBar}})},
               {"Content", Frame({Position = {0, head}, Size = {WHOLE, WHOLE - head}, ClipsDescendants = true},
                                 {{list, grid}})}})},
       {"Scene", props.isFullView ? nothing : Frame({area.scene}, {{"Balance", make<TokkaBalance>({})}})},
       {"TopBar", topBar(goBack)}});
}

void CatalogSearch::mapState(const kelta::State& store, Props& props) {
  props.keyword = store[slices::SearchesParameters].get(props.searchUuid).searchKeyword;
  props.status = thunks::FetchCatalogSearch.GetFetchingStatus(store, props.searchUuid);
  props.screen = store[slices::ScreenSize];
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

void CatalogSearch::init() {
  if (!service<kelta::Store>().state()[slices::CatalogLists].contains(props.searchUuid))
    dispatch(actions::SetCatalogList{props.searchUuid, share(CatalogList())});
}
void CatalogSearch::willUnmount() { dispatch(actions::RemoveCatalogList{props.searchUuid}); }

Element CatalogSearch::render() {
  const Area area = areaOf(props.screen, props.topBarHeight);
  const auto fetch = [this] { return thunks::FetchCatalogSearch(service<Session>(), props.searchUuid, props.keyword); };
  return Frame(
      {Size = WHOLE},
      {{"Panel",
        Frame({area.place, BackgroundColor = theme().BackgroundDefault, Active = true},
              {{"Results",
                make<CatalogGrid>(
                    {.list = props.searchUuid, .width = area.width, .status = props.status, .onFetch = fetch})}})},
       {"TopBar", topBar({})}});
}

}  // namespace avatar
