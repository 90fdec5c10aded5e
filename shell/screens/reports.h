#pragma once

#include <string>

#include "common/analytics/Analytics.h"

// The shell's reports. They are of consoles: elsewhere nothing is sent.
namespace shell {

void reportEvent(const Analytics& analytics, const std::string& name, analytics::Fields fields);
void reportCounter(const Analytics& analytics, const std::string& name);

// "Show", "Focus", "Close" of a screen, "Select" of a tab; nothing for what has no "WidgetName".
void reportWidget(const Analytics& analytics, analytics::Fields fields, const std::string& status);

}  // namespace shell
