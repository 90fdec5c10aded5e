#include "shell/screens/widgetReports.h"

#include "shell/screens/ScreenRegistration.h"

namespace shell {

void reportWidget(const Analytics* analytics, const kelta::State& store, const Route& route,
                  const std::string& status) {
  const ScreenKind& kind = kindOf(route.screen);
  if (!kind.report) return;
  analytics::Fields fields = kind.report(store, route);
  fields["Status"] = status;
  analytics->EventStream.setKVREventStream("XboxOne", "Widget", std::move(fields));
}

}  // namespace shell
