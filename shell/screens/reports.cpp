#include "shell/screens/reports.h"

#include "engine/Engine.h"
#include "engine/Host.h"

namespace shell {

namespace {

bool isXbox() { return engine::current().host().device.kind == engine::Platform::XboxOne; }

}  // namespace

void reportEvent(const Analytics& analytics, const std::string& name, analytics::Fields fields) {
  if (isXbox()) analytics.EventStream.setKVREventStream("XboxOne", name, std::move(fields));
}

void reportCounter(const Analytics& analytics, const std::string& name) {
  if (isXbox()) analytics.Diag.reportCounter(name, 1);
}

void reportWidget(const Analytics& analytics, analytics::Fields fields, const std::string& status) {
  if (!fields.contains("WidgetName")) return;
  fields["Status"] = status;
  reportEvent(analytics, "Widget", std::move(fields));
}

}  // namespace shell
