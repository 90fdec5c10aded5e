#include "avatar/catalog/CatalogPage.h"

#include "avatar/catalog/CatalogGrid.h"
#include "avatar/frame/AvatarExperienceView.h"
#include "avatar/frame/NavigationFrame.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/wardrobe/detailsPages.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/actions.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Flags.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/search/slices.h"
#include "common/session/Session.h"
#include "widgets/top_bar/TopBar.h"

namespace avatar {

using namespace vuxel;

namespace {

Element topBar(const Callback<void()>& goBack, const std::optional<std::string>& keyword = {}) {
  return make<widgets::TopBar>({.onBackButtonActivated = goBack,
                                .showAvatarButton = true,
                                .showSearch = true,
                                .searchType = Constants::SearchTypes::Catalog,
                                .keyword = keyword,
                                .forceCompactMode = true});
}

}  // namespace

void CatalogPage::mapState(const kelta::State& store, Props& props) {
  props.place = openPlace(store, PageTable::Catalog);
  props.status = thunks::FetchCatalogSort.GetFetchingStatus(store, props.place.text());
  props.screen = store[slices::ScreenSize];
}

void CatalogPage::open(PagePlace place) const {
  dispatch(thunks::OpenCategory, service<Analytics>().EventStream, PageTable::Catalog, place);
}

Promise<Done> CatalogPage::fetch() const {
  const Category& category = categoryAt(PageTable::Catalog, props.place);
  return thunks::FetchCatalogSort(service<Session>(), props.place.text(), category.apiCategory,
                                  category.apiSubcategory);
}

Element CatalogPage::render() {
  const bool isFlat = flags::UniCatalogPageDisable3DView();
  const std::string list = props.place.text();
  const Element grid = make<CatalogGrid>({.list = list,
                                          .width = AvatarExperienceView::widthOfList(props.screen, isFlat),
                                          .status = props.status,
                                          .onFetch = [this] { return fetch(); }});
  const auto goBack = [this] {
    dispatch(thunks::CatalogNavigateBack);
    events::AvatarEvents::BackFromCatalog(service<Analytics>().EventStream);
  };
  const Element content =
      Frame({Size = WHOLE}, {{list, grid}, {"Expand", make<ExpandButton>({.table = PageTable::Catalog})}});
  return make<AvatarExperienceView>(
      {.table = PageTable::Catalog,
       .topBar = topBar(goBack),
       .list = make<NavigationFrame>({.table = PageTable::Catalog,
                                      .place = props.place,
                                      .onSelected = [this](PagePlace place) { open(place); },
                                      .content = content}),
       .isDisabled = isFlat});
}

void CatalogSearch::mapState(const kelta::State& store, Props& props) {
  props.keyword = store[slices::SearchesParameters].get(props.searchUuid).searchKeyword;
  props.status = thunks::FetchCatalogSearch.GetFetchingStatus(store, props.searchUuid);
  props.screen = store[slices::ScreenSize];
}

void CatalogSearch::init() {
  if (!service<kelta::Store>().state()[slices::CatalogLists].contains(props.searchUuid))
    dispatch(actions::SetCatalogList{props.searchUuid, share(CatalogList{.keyword = props.keyword})});
}
void CatalogSearch::willUnmount() { dispatch(actions::RemoveCatalogList{props.searchUuid}); }

Element CatalogSearch::render() {
  const bool isFlat = flags::UniCatalogPageDisable3DView();
  const auto fetch = [this] { return thunks::FetchCatalogSearch(service<Session>(), props.searchUuid); };
  const Element results = make<CatalogGrid>({.list = props.searchUuid,
                                             .width = AvatarExperienceView::widthOfList(props.screen, isFlat),
                                             .status = props.status,
                                             .onFetch = fetch});
  return make<AvatarExperienceView>(
      {.table = PageTable::Catalog,
       .topBar = topBar([this] { dispatch(thunks::CatalogNavigateBack); }, props.keyword),
       .list =
           Frame({Size = WHOLE}, {{"Results", results}, {"Expand", make<ExpandButton>({.table = PageTable::Catalog})}}),
       .isDisabled = isFlat,
       .hasTabs = false});
}

}  // namespace avatar
