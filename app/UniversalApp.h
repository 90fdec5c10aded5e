#pragma once

#include <memory>

class Engine;

namespace app {

// The mobile app, and the same for those who only want its chat. It runs as long as what this gives is kept.
std::shared_ptr<void> start(Engine& engine);
std::shared_ptr<void> startChat(Engine& engine);

}  // namespace app
