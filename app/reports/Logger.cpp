#include "app/reports/Logger.h"

#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Local.h"

namespace app {

const loggard::Logger& Logger() {
  struct OfRun {
    OfRun() {
      const auto print = [](const std::string& message, const loggard::Context&) { engine::current().print(message); };
      logger.addSink(share(loggard::Sink{.maxLevel = loggard::fromString(flags::DebugUniLogLevel()), .log = print}));
    }
    const loggard::Logger logger;
  };
  return engine::local<OfRun>().logger;
}

}  // namespace app
