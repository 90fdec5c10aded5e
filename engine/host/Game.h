#pragma once

#include <string>

#include "base/Signal.h"
#include "engine/Live.h"

namespace engine {

// The game that is being loaded or played.
class Game {
 public:
  Live<std::string> placeId{"0"};  // "0" until known
  Live<std::string> universeId{"0"};
  Live<double> instances{0}, voxels{0}, bricks{0}, connectors{0};
  Live<std::string> error{{}};
  Live<bool> loaded{false};
  Live<bool> loadingScreenRemoved{false};
  Signal<> removeLoadingScreen;  // the game asks for it
};

class App {
 public:
  Signal<> focused, suspended, resumed;
  int qualityLevel = 1;
  bool throttled = false, olderInput = false;
};

}  // namespace engine
