#include "app/frame/AppContainer.h"

#include "app/frame/AppRouter.h"
#include "app/overlay/CentralOverlay.h"
#include "chat/records/slices.h"
#include "chat/screens/ChatNotices.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/navigation/ReloadPage.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/DisplayOrder.h"
#include "common/reports/events.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "widgets/toasts/Toast.h"

namespace app {

using namespace vuxel;

namespace {

std::vector<Tab> tabs(int unreadConversations) {
  const auto tab = [](AppPage page, const std::string& icon, const char* actionType) {
    return Tab{.page = page,
               .iconOn = "UniApp/icons/menu/" + icon + "_on",
               .iconOff = "UniApp/icons/menu/" + icon + "_off",
               .actionType = actionType};
  };
  Tab chat = tab(AppPage::Chat, "chat", "TapChatTab");
  chat.badgeCount = unreadConversations;
  return {tab(AppPage::Home, "home", "TapHomeTab"), tab(AppPage::Games, "games", "TapGamesTab"),
          tab(AppPage::AvatarEditor, "avatar", "TapAvatarTab"), std::move(chat), tab(AppPage::More, "more", "")};
}

}  // namespace

void AppContainer::mapState(const kelta::State& store, Props& props) {
  props.route = currentRoute(store);
  props.unreadConversations = chat::unreadConversationCount(store);
}

Element AppContainer::render() {
  const bool hasBar = policy().getUseBottomBar();
  std::vector<AppPage> kept = {AppPage::Home, AppPage::Games, AppPage::AvatarEditor, AppPage::Chat};
  if (hasBar) kept.push_back(AppPage::More);
  if (hasBar && flags::IsUniCatalogPageEnabled()) kept.push_back(AppPage::Catalog);
  const Element bar = make<TabBar>(
      {.items = tabs(props.unreadConversations), .selected = props.route->front().name, .onActivated = _activate});
  return Fragment({{"Toast", make<widgets::Toast>({.displayOrder = Constants::DisplayOrder::Toast})},
                   {"ChatNotices", make<chat::ChatNotices>({})},
                   {"CentralOverlay", make<CentralOverlay>({.displayOrder = Constants::DisplayOrder::CentralOverlay})},
                   {"AppRouter", make<AppRouter>({.alwaysRenderedPages = std::move(kept)})},
                   {"BottomBar", hasBar ? bar : nothing}});
}

void AppContainer::activate(const Tab& tab) {
  events::buttonClick(service<Analytics>().EventStream, toText(props.route->front().name), toText(tab.page));
  if (tab.page == props.route->back().name) return ReloadPage().fire(tab.page);
  dispatch(thunks::NavigateToRoute, makeRoute({{.name = tab.page}}));
  if (!tab.actionType.empty()) engine::current().host().native.actionTaken(tab.actionType);
}

}  // namespace app
