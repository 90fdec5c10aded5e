#pragma once

#include <cstddef>
#include <optional>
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
  bool showsCaret() const;    // it blinks
  double untilBlink() const;  // in seconds; without a box never

  void begin(Object& box, const Input* cause = nullptr);  // ends the editing of another box; a tap places the caret
  void end(bool isEnterPressed = false, const Input* cause = nullptr);

  void type(std::string text);
  void press(const Input& key);
  void pressReturnOnScreen();

 private:
  void replace(std::size_t from, std::size_t to, std::string_view with);
  void place(std::size_t caret);
  void move(std::size_t caret);          // in the text as it is
  void moveAcross(double x, int lines);  // to this place in its line or one above or below

  Engine& _engine;
  ObjectRef _box;
  std::size_t _caret = 0;         // npos: at the end, also of a text that code writes
  double _since = 0;              // it stands there
  std::optional<double> _column;  // that it keeps on its way over shorter lines
};

}  // namespace engine
