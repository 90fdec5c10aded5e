#include "common/navigation/AppPage.h"

#include "common/configuration/Features.h"

AppPage GetDefaultAppPage() {
  const std::string page = flags::UniAppDefaultPageOverride();
  if (!page.empty()) return fromText<AppPage>(page).value_or(AppPage::None);
  return flags::UniAppStartupEnabled() ? AppPage::Startup : AppPage::Home;
}
