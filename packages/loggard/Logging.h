#pragma once

#include <functional>
#include <string>
#include <vector>

// The warning channel of code without a logger.
namespace Logging {

struct LogInfo {
  std::vector<std::string> warnings;
  std::string text() const;
};

void warn(const std::string& message);
// Collects instead of printing; nested captures each get the warning.
LogInfo capture(const std::function<void()>& work);

}  // namespace Logging
