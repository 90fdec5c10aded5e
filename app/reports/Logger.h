#pragma once

#include "packages/loggard/Logger.h"

namespace app {

// For developers: its lines go to the console, up to the level that the setting DebugUniLogLevel names.
const loggard::Logger& Logger();

}  // namespace app
