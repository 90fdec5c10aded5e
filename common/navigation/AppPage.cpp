#include "common/navigation/AppPage.h"

#include "common/configuration/FlagSettings.h"
#include "common/configuration/Settings.h"

std::string GetDefaultAppPage() {
  const std::string page = settings::text("UniAppDefaultPageOverride");
  if (!page.empty()) return page;
  return std::string(toText(FlagSettings::UniAppStartupEnabled() ? AppPage::Startup : AppPage::Home));
}
