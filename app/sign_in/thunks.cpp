#include "app/sign_in/thunks.h"

#include "common/account/actions.h"
#include "common/configuration/FlagSettings.h"
#include "common/navigation/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"

namespace app {

Promise<Done> thunks::LaunchAppParallel(kelta::Store& store) {
  auto& local = engine::current().host().players.local;
  while (!local.get()) co_await local.changed;
  const engine::LocalPlayer player = *local.get();
  const bool isSignedIn = player.id != "0";
  store.dispatch(actions::SetAuthenticationStatus{isSignedIn ? LoginStatus::LOGGED_IN : LoginStatus::LOGGED_OUT});
  if (isSignedIn) {
    store.dispatch(actions::SetLocalUserId{player.id});
    ResetNavigationHistory(store, {makeRoute({{.name = AppPage::Home}})});
  } else if (FlagSettings::UniAppLoginUIEnabled() || FlagSettings::TelviLoginEnabled()) {
    // Alone in its route: the start-up page, if one could go back to it, would start nothing.
    const AppPage page = FlagSettings::UniAppLoginUIEnabled() ? AppPage::Landing : AppPage::TelviLoginWrapper;
    ResetNavigationHistory(store, {makeRoute({{.name = page}})});
  } else {
    NavigateDown(store, {.name = AppPage::LoginNative}, true);
  }
  co_return Done{};
}

}  // namespace app
