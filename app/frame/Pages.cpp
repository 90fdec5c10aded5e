#include "app/frame/Pages.h"

#include <map>

#include "app/frame/ComingPage.h"
#include "packages/loggard/Logging.h"
#include "widgets/frames/ScreenLayers.h"

namespace app {

namespace {

struct Entry {
  PageEntry::Make make = nullptr;
  PageEntry::MakeWithLayer makeWithLayer = nullptr;
};

std::map<AppPage, Entry>& entries() {
  static std::map<AppPage, Entry> all;  // filled while the program is loaded, and only read afterwards
  return all;
}

bool isNoPage(AppPage page) {
  return page == AppPage::None || page == AppPage::SimplifiedMore || page == AppPage::QxmMore ||
         page == AppPage::QxmAbout;
}

}  // namespace

PageEntry::PageEntry(AppPage page, Make make) { entries()[page].make = make; }
PageEntry::PageEntry(AppPage page, MakeWithLayer make) { entries()[page].makeWithLayer = make; }

vuxel::Element makePage(const PageInfo& page, const NavigationProps& navigation) {
  if (isNoPage(page.name)) {
    if (page.name != AppPage::None) Logging::warn("There is no page " + page.key());
    return vuxel::nothing;
  }
  const auto found = entries().find(page.name);
  if (found != entries().end() && found->second.makeWithLayer) return found->second.makeWithLayer(page, navigation);
  const vuxel::Element content =
      found == entries().end() ? vuxel::make<ComingPage>({.page = page.name}) : found->second.make(page);
  if (!content) return vuxel::nothing;
  return vuxel::make<widgets::ScreenGuiWrap>({.pageType = page.name,
                                              .isVisible = navigation.isVisible,
                                              .displayOrder = navigation.displayOrder,
                                              .page = content});
}

}  // namespace app
