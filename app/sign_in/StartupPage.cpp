#include "app/sign_in/StartupPage.h"

#include "app/frame/Pages.h"
#include "app/sign_in/thunks.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/navigation/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/loading/LoadingBar.h"

namespace app {

using namespace vuxel;

namespace {
const PageEntry STARTUP(AppPage::Startup, [](const PageInfo&) {
  return flags::UniAppStartupEnabled() ? make<StartupPage>({}) : nothing;
});
}

void StartupPage::mapState(const kelta::State& store, Props& props) {
  props.authStatus = store[slices::AuthenticationStatus];
  props.currentPageName = getCurrentPage(store).name;
}

void StartupPage::didMount() {
  if (props.authStatus == LoginStatus::UNKNOWN) (void)dispatch(thunks::LaunchAppParallel);
}

void StartupPage::didUpdate(const Props& previous, const NoState&) {
  const bool isBackFromHost =
      previous.currentPageName == AppPage::LoginNative && props.currentPageName == AppPage::Startup;
  if (isBackFromHost) (void)dispatch(thunks::LaunchAppParallel);
}

Element StartupPage::render() {
  return Frame({Size = WHOLE, BackgroundColor = theme().BackgroundDefault},
               {{"LoadingBar", make<widgets::LoadingBar>({})}});
}

}  // namespace app
