#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/Values.h"

class Engine;

namespace host {

// A window on the desktop: what happens in it goes to the engine, the engine's picture is shown in it.
class Window {
 public:
  struct Look {
    std::string title;
    Vector2 size, smallest;
    std::optional<double> scale;  // of the picture; none: the display's own
    std::optional<Vector2>
        television;  // a screen of this size, stretched into the window; keys are a gamepad's buttons
  };
  Window(Engine& engine, const Look& look);  // a Failure without a display
  ~Window();

  bool handleEvents();        // false: it has been closed
  void show();                // waits for the display's next picture
  void rest(double seconds);  // at most so long, until something happens in it

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace host
