#pragma once

#include <source_location>
#include <string>

#include "base/Signal.h"

// Warns of what is wrong but stops nothing, and reports it: the app has got over it.
void mutedError(const std::string& message, std::source_location place = std::source_location::current());

// What a UniErrorReporter observes to hear of them.
Signal<const std::string&, const std::string&, const std::string&>& mutedErrors();
