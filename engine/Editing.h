#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/ObjectRef.h"

class Engine;
struct Input;

namespace engine {

// The text box that has the focus, and what typing does to it.
class Editing {
 public:
  explicit Editing(Engine& engine) : _engine(engine) {}

  const ObjectRef& box() const { return _box; }
  std::size_t caret() const;  // a byte offset in the box's text, between two grapheme clusters

  void begin(Object& box, const Input* cause = nullptr);  // ends the editing of another box
  void end(bool isEnterPressed = false, const Input* cause = nullptr);

  void type(std::string text);
  void press(const Input& key);
  void pressReturnOnScreen();

 private:
  void replace(std::size_t from, std::size_t to, std::string_view with);
  void place(std::size_t caret);

  Engine& _engine;
  ObjectRef _box;
  std::size_t _caret = 0;  // npos: at the end, also of a text that code writes
};

}  // namespace engine
