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
  // A Failure without a display.
  Window(Engine& engine, const std::string& title, Vector2 size, std::optional<double> scale);
  ~Window();

  bool handleEvents();  // false: it has been closed
  void show();          // waits for the display's next picture

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace host
