#pragma once

#include <memory>

class Engine;

namespace shell {

// The console shell. It runs as long as what this gives is kept.
std::shared_ptr<void> start(Engine& engine);

}  // namespace shell
