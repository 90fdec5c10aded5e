#include "app/frame/Pages.h"
#include "chat/game_sharing/GameShare.h"
#include "chat/records/DialogType.h"
#include "common/events/NotificationType.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"

namespace app {

using namespace vuxel;

namespace {

struct ShareGameToChatPageProps {
  PlaceId placeId = {};
  bool operator==(const ShareGameToChatPageProps&) const = default;
};

class ShareGameToChatPage : public Component<ShareGameToChatPageProps> {
  void didMount() override {
    after(0.1, [] { broadcast(NotificationType::APP_READY, std::string(toText(AppPage::ShareGameToChat))); });
  }
  Element render() override {
    const auto close = [this] {
      dispatch(thunks::NavigateBack);
      broadcast(NotificationType::CLOSE_MODAL);
    };
    const Element screen = make<chat::GameShare>({.placeId = props.placeId, .onClosed = close});
    return make<widgets::FullscreenPageWithSafeArea>(
        {.background = theme().BackgroundDefault,
         .children = {
             {"Room", make<widgets::AboveKeyboard>(
                          {.children = {{"Chat", Provide(chat::DialogType::Popup, {{"Screen", screen}})}}})}}});
  }
};

const PageEntry SHARE_GAME_TO_CHAT(AppPage::ShareGameToChat, [](const PageInfo& page) {
  return make<ShareGameToChatPage>({.placeId = page.detail});
});

}  // namespace

}  // namespace app
