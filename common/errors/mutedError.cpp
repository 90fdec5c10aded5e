#include "common/errors/mutedError.h"

#include "base/Text.h"
#include "engine/Local.h"
#include "packages/loggard/Logging.h"

Signal<const std::string&, const std::string&, const std::string&>& mutedErrors() {
  struct MutedErrors {
    Signal<const std::string&, const std::string&, const std::string&> signal;
  };
  return engine::local<MutedErrors>().signal;
}

void mutedError(const std::string& message, std::source_location place) {
  const std::string line =
      fill("%s, line %s - %s", {place.file_name(), std::to_string(place.line()), place.function_name()});
  Logging::warn(message);
  mutedErrors().fireGuarded(message, line, "");
}
