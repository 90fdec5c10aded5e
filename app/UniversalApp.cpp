#include "app/UniversalApp.h"

#include "app/avatar/StageBelowPages.h"
#include "app/frame/AppContainer.h"
#include "app/host_events/AccountEventReceiver.h"
#include "app/host_events/AutoUpgradeEventReceiver.h"
#include "app/host_events/NavigationEventReceiver.h"
#include "app/host_events/PresenceReporter.h"
#include "app/host_events/ViewportManager.h"
#include "app/prompts/AntiAddictionPrompt.h"
#include "app/reports/ErrorReports.h"
#include "app/reports/Logger.h"
#include "app/sign_in/thunks.h"
#include "chat/frame/DebugOverlay.h"
#include "chat/sync/ChatEventReceiver.h"
#include "common/account/slices.h"
#include "common/analytics/EventStreamUpdater.h"
#include "common/configuration/Config.h"
#include "common/configuration/Features.h"
#include "common/http/AppHttpService.h"
#include "common/program/Surroundings.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace app {

using namespace vuxel;

namespace {

// The site knows the user no longer. Who only tries to sign in stays where they are.
Promise<Done> signOut(kelta::Store& store, Session& session) {
  if (!flags::GetFFlagUniAppLogoutUserOnUnauthorized() || store.state()[slices::LocalUserId].empty()) co_return Done{};
  co_await thunks::Logout(store, session);
  broadcast(NotificationType::UNI_UNAUTHORIZED_LOG_OUT);
  co_return Done{};
}

class UniversalApp final : public Surroundings {
 public:
  explicit UniversalApp(std::string name)
      : Surroundings(std::make_unique<AppHttpService>([this](const Networking&) { return signOut(store, session); })),
        _errors(store, std::move(name)) {
    Logger().info("Initializing App Container");
    engine::current().host().app.throttled = true;  // a page needs fewer frames than a game
    show(Fragment({{"ViewportManager", make<ViewportManager>({})},
                   {"AvatarStage", make<StageBelowPages>({})},
                   {"AppContainer", make<AppContainer>({})},
                   {"AntiAddictionPrompt", make<AntiAddictionPrompt>({})},
                   {"ChatDebugOverlay", Config::UniChat::Debug ? make<chat::DebugOverlay>({}) : nothing}}));
  }

  ~UniversalApp() override { engine::current().host().app.throttled = false; }

 private:
  ErrorReports _errors;
  NavigationEventReceiver _navigationEvents{store};
  AccountEventReceiver _accountEvents{session};
  AutoUpgradeEventReceiver _autoUpgradeEvents{store};
  chat::ChatEventReceiver _chatEvents{session};
  AppPresence _presence{store, *networking};
  EventStreamUpdater _eventStream{analytics};
};

}  // namespace

std::shared_ptr<void> start(Engine&) { return std::make_shared<UniversalApp>("Universal app"); }

std::shared_ptr<void> startChat(Engine&) {
  firstPage() = AppPage::Chat;
  return std::make_shared<UniversalApp>("Chat");
}

}  // namespace app
