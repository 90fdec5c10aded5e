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

  Signal<> otherChanged;  // the selection of interfaces outside the program

  // A part of the screen in which the gamepad can be, for as long as somebody keeps it. The innermost open one has the
  // selection: moves that begin inside stay there. They never lead into a closed one.
  struct Area {
    ObjectRef frame;
    bool isOpen = true;
    // Buttons and sticks, first here and then in the areas around; `true` keeps them from those. The selection moves
    // and presses all the same.
    std::function<bool(const Input&)> press = {};
    std::function<void(Direction)> leave = {};  // a move has found nothing more inside
    std::function<void()> keep = {};            // before each picture, the innermost: it selects what shall be selected
  };
  [[nodiscard]] std::shared_ptr<void> add(Area area);
  bool canHave(const Object& box, const Object& frame) const;         // a selectable one that is shown in the frame
  ObjectRef nearestIn(const Object& frame, const Rect& place) const;  // of those, first among what can be seen

  void handle(const Input& input);  // every gamepad input, consumed or not
  void objectLeft(Object& object);
  void advance(double dt);  // repeated moves
  bool settle();            // the selection leaves what is gone, and is where the areas want it; true if it moved

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
