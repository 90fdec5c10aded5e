#include "app/host_events/PresenceReporter.h"

#include "common/account/requests.h"
#include "common/configuration/Features.h"
#include "common/navigation/AppPageProperties.h"
#include "common/navigation/slices.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "packages/kelta/Store.h"

namespace app {

AppPresence::AppPresence(kelta::Store& store, const Networking& networking)
    : _store(store),
      _networking(networking),
      _interval(flags::UniAppPresencePollingIntervalInSeconds()),
      _nextCheck(engine::current().now() + _interval) {
  if (_interval <= 0) return;
  listen(engine::current().input().began, [this](const Input&, bool) { _hasInput = true; });
  listen(engine::current().heartbeat, [this](double frame) { report(frame); });
}

void AppPresence::report(double frame) {
  const double now = engine::current().now();
  if (now <= _nextCheck) return;
  _nextCheck = now + _interval;
  const bool wasPaused = frame >= _interval;
  const std::string_view location = AppPresenceLocationId(getCurrentPage(_store.state()).name);
  if (_hasInput && !wasPaused && !location.empty()) run(requests::PostRegisterAppPresence(_networking, location));
  _hasInput = false;
}

}  // namespace app
