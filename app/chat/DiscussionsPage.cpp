#include "app/frame/Pages.h"
#include "chat/discussions/DiscussionsEntrypoint.h"
#include "common/configuration/Features.h"
#include "widgets/frames/ScreenLayers.h"

namespace app {

using namespace vuxel;

namespace {

const PageEntry DISCUSSIONS(AppPage::Discussions, [](const PageInfo& page, const NavigationProps& navigation) {
  if (!flags::EnableUniChatDiscussions()) return nothing;
  return make<widgets::ScreenGuiWrap>({.pageType = page.name,
                                       .isVisible = navigation.isVisible,
                                       .displayOrder = navigation.displayOrder,
                                       .page = make<chat::DiscussionsEntrypoint>({.isVisible = navigation.isVisible})});
});

}  // namespace

}  // namespace app
