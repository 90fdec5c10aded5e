#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/Signal.h"
#include "engine/ObjectRef.h"
#include "engine/input/Input.h"

class Engine;

namespace engine {

// The one object that a gamepad would press, or none. The engine never picks one by itself.
class Selection {
 public:
  explicit Selection(Engine& engine);
  ~Selection();

  ObjectRef get() const;
  void set(ObjectRef object);  // also a hidden one, or one that is not Selectable
  Signal<> changed;

  // Moves that start inside stay in the innermost one; a move that finds nothing there is told.
  void group(const std::string& name, ObjectRef frame, std::function<void(Direction)> leave = {});
  void ungroup(const std::string& name);
  Signal<> otherChanged;  // the selection of interfaces outside the program

  // Buttons and sticks for what stands in the frame: the innermost listener first; `true` keeps it from those around.
  // The selection moves and presses all the same.
  [[nodiscard]] std::shared_ptr<void> listen(ObjectRef frame, std::function<bool(const Input&)> press);
  ObjectRef nearestIn(const Object& frame, const Rect& place) const;  // that could be selected

  void handle(const Input& input);  // every gamepad input, consumed or not
  void objectLeft(Object& object);
  void advance(double dt);  // repeated moves
  bool settle();            // an object outside the live tree loses the selection; true if there was one

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
