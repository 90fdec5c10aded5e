#pragma once

#include <string>

#include "base/Promise.h"

class Engine;

namespace host {

// The platform's part of a game that loads over some seconds: its place becomes known, its parts are counted, it is
// loaded.
Promise<Done> loadGame(Engine& engine, std::string placeId);

}  // namespace host
