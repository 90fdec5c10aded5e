#pragma once

#include <memory>

class Engine;

namespace app {

// The mobile app. It runs as long as what this gives is kept.
std::shared_ptr<void> start(Engine& engine);

}  // namespace app
