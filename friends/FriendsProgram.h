#pragma once

#include <memory>

class Engine;

namespace friends {

// The signed-in person's friends, with pictures and where they are, and the games that they play. A tap invites a
// friend to one. It runs as long as what this gives is kept.
std::shared_ptr<void> start(Engine& engine);

}  // namespace friends
