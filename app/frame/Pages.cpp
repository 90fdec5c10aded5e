#include "app/frame/Pages.h"

#include <map>

#include "app/frame/ComingPage.h"
#include "common/style/AppStyleProvider.h"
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

vuxel::Element comingPage(const PageInfo& page) { return vuxel::make<ComingPage>({.page = page.name}); }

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
    const vuxel::Element ground = vuxel::Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault});
    return widgets::pageLayer(navigation.displayOrder, navigation.isVisible, {{"Ground", ground}});
  }
  const auto found = entries().find(page.name);
  const Entry entry = found == entries().end() ? Entry{.make = comingPage} : found->second;
  const vuxel::Element own = entry.makeWithLayer ? entry.makeWithLayer(page, navigation) : vuxel::nothing;
  if (own || !entry.make) return own;
  const vuxel::Element content = entry.make(page);
  if (!content) return vuxel::nothing;
  return vuxel::make<widgets::ScreenGuiWrap>({.pageType = page.name,
                                              .isVisible = navigation.isVisible,
                                              .displayOrder = navigation.displayOrder,
                                              .page = content});
}

}  // namespace app
