#pragma once

#include <source_location>

#include "base/Promise.h"
#include "engine/Engine.h"

namespace localization_tools {

// For work that nobody waits for: a failure is told in the tool's output.
template <class T>
void unattended(const Promise<T>& work, std::source_location where = std::source_location::current()) {
  work.catch_([where](const std::exception_ptr& error) {
    engine::current().warn("Unhandled promise rejection:\n\n" + messageOf(error) + "\n\n" + where.file_name() +
                           ", line " + std::to_string(where.line()) + " - " + where.function_name());
  });
}

}  // namespace localization_tools
