#include "common/http/RetryPause.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"

namespace {

struct Retries {
  Signal<> asked, connected;
  Connection host = engine::current().host().native.connection.connect(
      [this](const std::string&, const std::string& state, const std::string&, const std::string&) {
        if (state == "Connected") connected.fireGuarded();
      });
};

}  // namespace

void tryAgainNow() { engine::local<Retries>().asked.fireGuarded(); }

void RetryPause::start(Task& task) {
  const auto end = [this, &task](bool isCutShort) {
    _isCutShort = isCutShort;
    _timer.cancel();
    _asked.disconnect();
    _connected.disconnect();
    task.resume();
  };
  Retries& retries = engine::local<Retries>();
  _timer = engine::after(_seconds, [end] { end(false); });
  _asked = retries.asked.connect([end] { end(true); });
  if (_endsWithConnection) _connected = retries.connected.connect([end] { end(true); });
}
