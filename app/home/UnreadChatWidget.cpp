#include "app/home/UnreadChatWidget.h"

#include <algorithm>

#include "app/home/HomePageWidget.h"
#include "chat/records/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/style/AppTheme.h"

namespace app {

using namespace vuxel;

void UnreadChatWidget::mapState(const kelta::State& store, Props& props) {
  props.unreadCount = static_cast<int>(std::ranges::count_if(
      store[chat::slices::Conversations], [](const auto& entry) { return entry.second->hasUnreadMessages; }));
}

Element UnreadChatWidget::render() {
  const AppTheme::TextStyle& look = appTheme().Widget.ContentText;
  const Element label = TextLabel(
      {Font = look.Font, TextColor = look.Color, TextSize = 16, Size = {WHOLE, 16}, TextXAlignment = Align::Start,
       Text = text("Feature.Chat.UnreadMessagesWidget", {{"NUMBER_OF_UNREAD_MESSAGES", props.unreadCount}})});
  return HomePageWidget(
      {.icon = "UniApp/icons/chat",
       .title = text("CommonUI.Features.Label.Chat"),
       .content = label,
       .onActivated = [this] { dispatch(thunks::NavigateToRoute, makeRoute({{.name = AppPage::Chat}})); }});
}

}  // namespace app
