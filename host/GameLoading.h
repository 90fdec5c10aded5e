#pragma once

#include <memory>

class Engine;

namespace host {

// A game that loads over some seconds, under the screen that shows it. It runs as long as what this gives is kept.
std::shared_ptr<void> startGameLoading(Engine& engine);

}  // namespace host
