#include "common/events/ConnectionState.h"

#include "packages/kelta/handlers.h"

const kelta::Slice<bool> slices::ConnectionState{"ConnectionState", true,
                                                 kelta::put(&actions::SetConnectionState::isConnected)};
