#include "app/frame/Pages.h"
#include "chat/screens/ChatScreens.h"
#include "chat/sync/thunks.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "widgets/frames/ScreenLayers.h"

namespace app {

using namespace vuxel;

namespace {

struct ConversationLinkProps {
  ConversationId conversationId = {};
  bool isVisible = false;
  bool operator==(const ConversationLinkProps&) const = default;
};

// Whoever asks for the chat with a conversation gets to the one chat that there is, and the conversation opens in it.
class ConversationLink : public Component<ConversationLinkProps> {
  Element render() override { return nothing; }
  void didMount() override { follow(); }
  void didUpdate(const Props&, const NoState&) override { follow(); }

  void follow() {
    if (!props.isVisible) return;
    const RouteHistory history = service<kelta::Store>().state()[slices::Navigation].history;
    dispatch(thunks::ResetNavigationHistory, history.set(history.size() - 1, makeRoute({{.name = AppPage::Chat}})));
    (void)chat::thunks::OpenConversation(service<Session>(), props.conversationId);
  }
};

const PageEntry CHAT(AppPage::Chat, [](const PageInfo& page, const NavigationProps& navigation) {
  if (!page.detail.empty())
    return make<ConversationLink>({.conversationId = page.detail, .isVisible = navigation.isVisible});
  return make<widgets::ScreenGuiWrap>({.pageType = page.name,
                                       .isVisible = navigation.isVisible,
                                       .displayOrder = navigation.displayOrder,
                                       .page = make<chat::ChatScreens>({.isVisible = navigation.isVisible})});
});

}  // namespace

}  // namespace app
