#pragma once

#include <memory>
#include <string>

#include "common/errors/UniErrorReporter.h"
#include "engine/Owner.h"

namespace kelta {
class Store;
}

namespace app {

// Reports what the app got over, and as crash reports too where they are switched on: those tell whom the error met,
// and on what device.
class ErrorReports : public Owner {
 public:
  ErrorReports(kelta::Store& store, std::string appName);

 private:
  void tellDevice();
  void tellUser();

  const std::shared_ptr<BacktraceReporter> _crashes;  // none: they are off
  UniErrorReporter _errors;
};

}  // namespace app
