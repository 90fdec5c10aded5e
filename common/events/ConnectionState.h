#pragma once

#include <string_view>

#include "base/Signal.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/Store.h"

namespace actions {
struct SetConnectionState {
  static constexpr std::string_view type = "SetConnectionState";
  bool isConnected = true;
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<bool> ConnectionState;  // true while the realtime connection stands
}

[[nodiscard]] Connection followConnection(kelta::Store& store);  // keeps that slice as the host tells
