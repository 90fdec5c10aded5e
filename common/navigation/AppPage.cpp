#include "common/navigation/AppPage.h"

#include "common/configuration/FlagSettings.h"
#include "common/configuration/Settings.h"

AppPage GetDefaultAppPage() {
  const std::string page = settings::text("UniAppDefaultPageOverride");
  if (!page.empty()) return fromText<AppPage>(page).value_or(AppPage::None);
  return FlagSettings::UniAppStartupEnabled() ? AppPage::Startup : AppPage::Home;
}
