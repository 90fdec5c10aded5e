#pragma once

#include <string_view>

#include "packages/kelta/Slice.h"

namespace actions {
struct SetConnectionState {
  static constexpr std::string_view type = "SetConnectionState";
  bool isConnected = true;
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<bool> ConnectionState;  // true while the realtime connection stands
}
