#pragma once

#include <string_view>
#include <vector>

#include "base/Shared.h"

namespace host {

constexpr int SAMPLES_A_SECOND = 44100;
using Samples = std::vector<float>;  // -1 to 1

// The client's own sounds, by the names of their files: short tones, and a quiet loop. Each is made when it is first
// wanted; null for any other.
Shared<Samples> tone(std::string_view fileName);

}  // namespace host
