#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "engine/Host.h"

// For developers. Everything is off in a shipped build.
namespace Config {

namespace General {
enum class VirtualInput { Off, Recording, Playing };
// In ms: each web call of the chat waits between the two.
inline constexpr std::optional<std::pair<int, int>> HttpDelay = {};
inline constexpr engine::Platform SimulatePlatform = engine::Platform::IOS;  // inside the authoring tool
inline constexpr VirtualInput PerformanceTestingMode = VirtualInput::Off;
inline constexpr std::string_view PerformanceTestFilename = "GalaxyS6.json";
}  // namespace General

namespace UniChat {
inline constexpr bool Debug = false;
}

}  // namespace Config
