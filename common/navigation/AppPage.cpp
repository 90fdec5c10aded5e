#include "common/navigation/AppPage.h"

#include "common/configuration/Features.h"
#include "engine/Local.h"

AppPage GetDefaultAppPage() {
  const std::string page = flags::UniAppDefaultPageOverride();
  if (!page.empty()) return fromText<AppPage>(page).value_or(AppPage::None);
  return flags::UniAppStartupEnabled() ? AppPage::Startup : firstPage();
}

AppPage& firstPage() {
  struct First {
    AppPage page = AppPage::Home;
  };
  return engine::local<First>().page;
}
