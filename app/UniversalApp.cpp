#include "app/UniversalApp.h"

#include "app/frame/AppContainer.h"
#include "app/frame/slices.h"
#include "app/host_events/AccountEventReceiver.h"
#include "app/host_events/NavigationEventReceiver.h"
#include "app/host_events/PresenceReporter.h"
#include "app/host_events/ViewportManager.h"
#include "app/sign_in/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/PolicyProvider.h"
#include "common/http/AppHttpService.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/UIKivoUniversalAppConfig.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Tree.h"

namespace app {

using namespace vuxel;

namespace {

class UniversalApp final : public Owner {
 public:
  explicit UniversalApp(Engine& engine) : _host(engine.host()), _localization(_host.locale.current.get()) {
    uikivo::init(UIKivoUniversalAppConfig());
    _tree = std::make_unique<Tree>(picture(), engine.root().ref(), "UniversalApp");
    listen(_host.locale.current.changed, [this] { _localization.SetLocale(_host.locale.current.get()); });
    listen(_host.native.theme.changed, [this] { _tree->update(picture()); });
  }

 private:
  Element picture() {
    const std::string theme = _host.native.theme.get();
    const Element styled =
        AppStyleProvider({.themeName = theme.empty() ? "dark" : theme},
                         {{"ViewportManager", make<ViewportManager>({})}, {"AppContainer", make<AppContainer>({})}});
    const Element localized = LocalizationProvider(_localization, {{"Style", styled}});
    const Element served = Provide(static_cast<Networking*>(&_networking),
                                   {{"Analytics", Provide(&_analytics, {{"Localization", localized}})}});
    return Provide(&_store, {{"Policy", Provide(policyOfRun(DefaultPolicy()), {{"Services", served}})}});
  }

  engine::Host& _host;
  kelta::Store _store{mountedSlices()};
  AppHttpService _networking{[this](const Networking& networking) { return thunks::Logout(_store, networking); }};
  Analytics _analytics;
  NavigationEventReceiver _navigationEvents{_store};
  AccountEventReceiver _accountEvents{_store, _networking};
  AppPresence _presence{_store, _networking};
  EventStreamUpdater _eventStream{_analytics};
  Localization _localization;
  std::unique_ptr<Tree> _tree;
};

}  // namespace

std::shared_ptr<void> start(Engine& engine) { return std::make_shared<UniversalApp>(engine); }

}  // namespace app
