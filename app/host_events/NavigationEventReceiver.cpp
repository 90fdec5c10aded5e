#include "app/host_events/NavigationEventReceiver.h"

#include "app/host_events/DeepLinks.h"
#include "base/Text.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/events/NotificationType.h"
#include "common/navigation/ReloadPage.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {

// What such a page shows is told by a value, which a destination does not bring; the first two lead on by themselves.
bool isForAppAlone(AppPage page) {
  using enum AppPage;
  static const std::set<AppPage> PAGES = {
      Startup,      TelviLoginWrapper, CaptchaNative, GameDetail,      GamesList,      SearchPage,      ItemDetails,
      SellItemPage, ResellersPage,     ViewProfile,   ViewUserProfile, GenericWebPage, SettingsSubPage, YouTubePlayer};
  return PAGES.contains(page);
}

bool isOfSignIn(AppPage page) { return page >= AppPage::Startup && page <= AppPage::SinglePageSignUp; }

// What a page in the host's web view asks for.
void openChat(const std::string& text) {
  Json message;
  try {
    message = Json::parse(text);
  } catch (const Failure&) {
    return;
  }
  const auto userId = toNumber<std::int64_t>(message["params"]["userId"].id().value_or(""));
  if (message["moduleID"].text() != "Navigation" || message["functionName"].text() != "startWebChatConversation" ||
      !userId || *userId <= 0)
    return;
  engine::current().host().browser.close();
  broadcast(NotificationType::LAUNCH_CONVERSATION, std::to_string(*userId));
}

}  // namespace

NavigationEventReceiver::NavigationEventReceiver(kelta::Store& store) : _store(store) {
  keep(observeEvent("Navigations", [this](const Json& detail, const std::string& detailType) {
    if (detailType == "Reload" && !flags::UseNewRefreshScrollingFrame())
      ReloadPage().fire(fromText<AppPage>(detail["appName"].text().value_or("")).value_or(AppPage::None));
    if (detailType == "Destination" || detailType == "Reload") openDestination(detail);
  }));
  keep(observeEvent("AppInput", [this](const Json&, const std::string& detailType) {
    if (detailType == "Focused") thunks::NavigateBackFromNativePageWrapper(_store);
  }));
  if (flags::UniFixPushNotificationToChat()) {
    listen(engine::current().host().native.event,  // the detail is a bare id, which the chat opens
           [this](const std::string& space, const std::string& type, const std::string&) {
             if (space == "AppShellNotifications" && type == "StartConversationWithId")
               enter([this] { thunks::NavigateToRoute(_store, makeRoute({{.name = AppPage::Chat}}), true); });
           });
  }
  if (flags::UniAppDeepLinkEventReceiver()) {
    keep(observeEvent("DeepLink", [this](const Json& detail, const std::string&) {
      const RouteHistory history = historyOfLink(detail["url"].text().value_or(""));
      if (!history.empty()) enter([this, history] { thunks::ResetNavigationHistory(_store, history); });
    }));
  }
  if (flags::GetUniUniversalAppKivoraHybridEvent())
    listen(engine::current().host().browser.message,
           [](const std::string& text, const std::string&) { openChat(text); });
  listen(engine::current().input().back, [this] { goBack(); });
  listen(engine::current().input().began, [](const Input& pressed, bool) {  // a keyboard's back button
    if (pressed.kind == InputKind::Key && pressed.key == KeyCode::Escape) engine::current().input().queueBack();
  });
  listen(store.changed, [this](const kelta::State&, const kelta::State&) {
    if (_waiting && isOpen()) std::exchange(_waiting, nullptr)();
  });
}

bool NavigationEventReceiver::isOpen() const {
  return _store.state()[slices::AuthenticationStatus] == LoginStatus::LOGGED_IN || !flags::UniAppStartupEnabled();
}

void NavigationEventReceiver::enter(std::function<void()> navigate) {
  isOpen() ? navigate() : void(_waiting = std::move(navigate));
}

void NavigationEventReceiver::openDestination(const Json& detail) {
  const std::string name = detail["appName"].text().value_or("");
  const Json& parameters = detail["parameters"];
  PageInfo page{.name = fromText<AppPage>(name).value_or(AppPage::None)};
  if (page.name == AppPage::ShareGameToChat) {
    page.detail = parameters["placeId"].id().value_or("");
    return enter([this, page] {
      if (getCurrentPage(_store.state()) != page) thunks::NavigateDown(_store, page, true);  // asked for twice
    });
  }
  const bool isOff = page.name == AppPage::Discussions && !flags::EnableUniChatDiscussions();
  if (page.name == AppPage::None || isOff || isForAppAlone(page.name)) return;
  if (page.name == AppPage::Chat) page.detail = parameters["conversationId"].id().value_or("");
  std::vector<PageInfo> pages = {page};
  if (page.name == AppPage::Catalog)
    pages.insert(pages.begin(), {.name = AppPage::More});  // it has no tab bar to leave by
  const auto open = [this, pages] { thunks::NavigateToRoute(_store, makeRoute(pages), true); };
  isOfSignIn(page.name) ? open() : enter(open);
}

void NavigationEventReceiver::goBack() {
  const kelta::State state = _store.state();
  const Route& route = currentRoute(state);
  const bool goesBackItself = route->front().name == AppPage::Chat || route->back().name == AppPage::Discussions;
  if (goesBackItself || state[slices::Navigation].backNavigationDisableCounter > 0) return;
  if (state[slices::CentralOverlay].type) {
    _store.dispatch(actions::SetCentralOverlay{});
  } else if (route->size() > 1) {
    thunks::NavigateBack(_store, true);
  } else {
    broadcast(NotificationType::BACK_BUTTON_NOT_CONSUMED);
  }
}

}  // namespace app
