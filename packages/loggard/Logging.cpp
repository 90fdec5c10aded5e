/*
 * Hands a warning to all captures running on the calling thread, or if there are none to the
 * engine, or without an engine to stderr.
 */
#include "packages/loggard/Logging.h"

#include <cstdio>

#include "engine/Engine.h"

namespace Logging {

namespace {
// Points to locals of running `capture()` calls, innermost last.
thread_local std::vector<LogInfo*> collectors;
}

std::string LogInfo::text() const {
  std::string text = "LogInfo\n\tWarnings (" + std::to_string(warnings.size()) + "):\n\t\t";
  for (std::size_t i = 0; i < warnings.size(); ++i) text += (i > 0 ? "\n\t\t" : "") + warnings[i];
  return text;
}

void warn(const std::string& message) {
  for (LogInfo* const collector : collectors) collector->warnings.push_back(message);
  if (!collectors.empty()) return;
  if (engine::exists()) {
    engine::current().warn(message);
  } else {
    std::fprintf(stderr, "warning: %s\n", message.c_str());
  }
}

LogInfo capture(const std::function<void()>& work) {
  LogInfo info;
  struct Collecting {
    explicit Collecting(LogInfo& info) { collectors.push_back(&info); }
    // Also runs when `work` throws, so no pointer to the dead `info` remains.
    ~Collecting() { collectors.pop_back(); }
  } const collecting(info);
  work();
  return info;
}

}  // namespace Logging
