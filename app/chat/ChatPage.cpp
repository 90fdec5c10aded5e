#include "app/frame/Pages.h"
#include "chat/screens/ChatNotices.h"
#include "chat/screens/ChatScreens.h"
#include "widgets/frames/ScreenLayers.h"

namespace app {

using namespace vuxel;

namespace {

const PageEntry ENTRY(AppPage::Chat, [](const PageInfo& page, const NavigationProps& navigation) {
  const Element screens =
      make<widgets::ScreenGuiWrap>({.pageType = page.name,
                                    .isVisible = navigation.isVisible,
                                    .displayOrder = navigation.displayOrder,
                                    .page = make<chat::ChatScreens>({.isVisible = navigation.isVisible})});
  return Fragment({{"Screens", screens}, {"Notices", make<chat::ChatNotices>({})}});
});

}  // namespace

}  // namespace app
