#include "avatar/wardrobe/detailsPages.h"

#include "common/configuration/Features.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "packages/kelta/Store.h"

namespace avatar {

namespace {

using Pages = std::vector<PageInfo>;

Pages pagesBelow(const kelta::Store& store) {
  Pages pages = *currentRoute(store.state());
  std::erase_if(pages, [](const PageInfo& page) { return page.name == AppPage::ItemDetails; });
  return pages;
}

void show(kelta::Store& store, const Pages& pages) {  // a step back removes one of them
  RouteHistory history;
  for (auto end = pages.begin() + 1; end <= pages.end(); ++end)
    history = history.append(makeRoute(Pages(pages.begin(), end)));
  thunks::ResetNavigationHistory(store, std::move(history));
}

}  // namespace

void thunks::OpenNewItemDetailsPage(kelta::Store& store, const ItemId& item) {
  Pages pages = pagesBelow(store);
  pages.push_back({.name = AppPage::ItemDetails, .detail = item.text()});
  show(store, pages);
}

void thunks::CloseAllItemDetails(kelta::Store& store) {
  Pages pages = pagesBelow(store);
  if (pages.empty()) pages.push_back({.name = AppPage::Home});
  show(store, pages);
}

void thunks::CatalogNavigateBack(kelta::Store& store) {
  Pages pages = pagesBelow(store);
  if (pages.empty()) {
    if (flags::GetFFlagAvatarExperienceNavigationFix())
      return NavigateToRoute(store, makeRoute({{.name = AppPage::Home}}));
    pages.push_back({.name = GetDefaultAppPage()});
  }
  if (pages.size() > 1) pages.pop_back();
  show(store, pages);
}

}  // namespace avatar
