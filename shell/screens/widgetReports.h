#pragma once

#include <string>

#include "common/analytics/Analytics.h"
#include "packages/kelta/State.h"
#include "shell/screens/Route.h"

namespace shell {

void reportWidget(const Analytics* analytics, const kelta::State& store, const Route& route, const std::string& status);

}  // namespace shell
