#include "common/events/ConnectionState.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/handlers.h"

const kelta::Slice<bool> slices::ConnectionState{"ConnectionState", true,
                                                 kelta::put(&actions::SetConnectionState::isConnected)};

Connection followConnection(kelta::Store& store) {
  return engine::current().host().native.connection.connect(
      [&store](const std::string& hub, const std::string& state, const std::string&, const std::string&) {
        if (hub == "signalR") store.dispatch(actions::SetConnectionState{state == "Connected"});
      });
}
