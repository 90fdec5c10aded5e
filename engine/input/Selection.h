#pragma once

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

  void group(const std::string& name, ObjectRef frame);  // moves that start inside stay in the innermost one
  void ungroup(const std::string& name);
  Signal<> otherChanged;  // the selection of interfaces outside the program

  void handle(const Input& input);  // every gamepad input, consumed or not
  void objectLeft(Object& object);
  void advance(double dt);  // repeated moves
  bool settle();            // an object outside the live tree loses the selection; true if there was one

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
