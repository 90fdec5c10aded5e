#include "app/sign_in/thunks.h"

#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/thunks.h"
#include "common/configuration/FlagSettings.h"
#include "common/events/NotificationType.h"
#include "common/http/PerformFetch.h"
#include "common/navigation/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {
engine::Players& players() { return engine::current().host().players; }
}  // namespace

Promise<Done> thunks::LaunchAppParallel(kelta::Store& store) {
  auto& local = players().local;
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

Promise<Done> thunks::Logout(kelta::Store& store, const Networking& networking) {
  try {
    co_await requests::Logout(networking);
  } catch (const Failure&) {  // the session ends here all the same
  }
  endRequestSession(store);
  players().leave();
  while (players().local.get() && players().local.get()->id != "0") co_await players().local.changed;
  ClearUserSpecificData(store);
  broadcast(NotificationType::DID_LOG_OUT);
  co_await LaunchAppParallel(store);
  co_return Done{};
}

}  // namespace app
