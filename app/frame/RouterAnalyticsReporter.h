#pragma once

#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace app {

struct RouterAnalyticsReporterProps {
  AppPage currentPage = AppPage::None;
  bool operator==(const RouterAnalyticsReporterProps&) const = default;
};

// Reports which page is looked at, and that it still is after 2 and after 10 seconds. Draws nothing.
class RouterAnalyticsReporter : public vuxel::Component<RouterAnalyticsReporterProps> {
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override { return vuxel::nothing; }
  void beginVisit();

  int _visit = 0;
};

}  // namespace app
