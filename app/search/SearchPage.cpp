#include "app/frame/Pages.h"
#include "app/search/GamesSearch.h"
#include "avatar/catalog/CatalogPage.h"
#include "common/search/slices.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace app {

using namespace vuxel;

namespace {

struct SearchPageProps {
  std::string searchUuid = {};
  // From the store.
  SearchParameters searchParameters = {};
  Constants::SearchTypes searchType = Constants::SearchTypes::Games;
  bool operator==(const SearchPageProps&) const = default;
};

// What one search has found.
class SearchPage : public Component<SearchPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.searchParameters = store[slices::SearchesParameters].get(props.searchUuid);
    props.searchType = store[slices::SearchesTypes].get(props.searchUuid);
  }

 private:
  Element render() override {
    if (props.searchType == Constants::SearchTypes::Catalog)
      return make<avatar::CatalogSearch>({.searchUuid = props.searchUuid});
    const Element results =
        make<GamesSearch>({.searchUuid = props.searchUuid, .searchParameters = props.searchParameters});
    return make<widgets::PageWithTopBar>({.children = {{"Results", results}}});
  }
};

const PageEntry SEARCH_PAGE(AppPage::SearchPage,
                            [](const PageInfo& page) { return make<SearchPage>({.searchUuid = page.detail}); });

}  // namespace

}  // namespace app
