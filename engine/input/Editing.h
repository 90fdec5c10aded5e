#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Signal.h"
#include "engine/ObjectRef.h"
#include "engine/Values.h"

class Engine;
class Object;
struct Input;

namespace engine {

struct TextRange {  // in bytes
  std::size_t begin = 0, end = 0;
  bool isEmpty() const { return begin == end; }
  bool operator==(const TextRange&) const = default;
};

enum class EditCommand : std::uint8_t { Erase, Cut, Copy, Paste, SelectAll };

// The text box that has the focus, and what typing, pointing and the clipboard do to it. Passwords are never copied.
class Editing {
 public:
  explicit Editing(Engine& engine) : _engine(engine) {}

  const ObjectRef& box() const { return _box; }
  std::size_t caret() const;    // a byte offset in the box's text, between two grapheme clusters
  TextRange selection() const;  // the caret stands at one of its ends
  bool showsCaret() const;      // it blinks
  bool isUntouched() const { return _isUntouched; }
  double untilBlink() const;  // in seconds; without a box never
  Signal<> moved;             // the box, the caret or the selection; also amid a change: look at it in a later step

  void begin(Object& box, const Input* cause = nullptr);  // ends the editing of another box; a tap places the caret
  void beginSelected(Object& box);                        // with all of its text, as the Tab key does
  void end(bool isEnterPressed = false, const Input* cause = nullptr);
  bool settle();  // a box that is hidden gives up the focus; true if it did

  void type(std::string text);  // in place of what is selected or composed

  // What an input method is composing stands in the text already, until something else takes its place. It is part of
  // the text for whoever reads that, and stays when the caret goes elsewhere.
  void compose(std::string text);
  TextRange composed() const;

  void press(const Input& key);
  void pressReturnOnScreen();
  void perform(EditCommand command);
  void select(std::size_t from, std::size_t caret);

  // On the screen: `presses` in a row mean a place, its word, everything.
  void point(Vector2 at, int presses = 1, bool extends = false);
  bool isSelected(Vector2 at) const;  // or the caret's own place

 private:
  enum class Step : std::uint8_t;

  std::size_t known(std::size_t offset) const;  // in the text as it is now
  std::size_t offsetAt(const Object& box, Vector2 point) const;
  std::size_t across(double x, int lines) const;  // at this place in the caret's line or one above or below
  std::size_t lineEnd(bool isForward) const;      // of the caret's line, as it is read
  std::size_t goal(bool isForward, Step step) const;
  void erase(bool isForward, Step step);
  void insert(std::string text);                          // behind what is composed, which stays
  bool replace(TextRange range, std::string_view with);   // true if the text is so now
  void remember(TextRange range, std::string_view with);  // how the text is before this change
  void place(std::size_t caret, bool extends = false);
  void put(std::size_t caret, bool extends);

  Engine& _engine;
  ObjectRef _box;
  std::size_t _caret = 0, _anchor = 0;  // npos: at the end, also of a text that code writes
  double _since = 0;                    // the caret stands there
  std::optional<double> _column;        // that it keeps on its way over shorter lines

  TextRange _composed;        // as long as the text is the one that was written with it
  bool _isUntouched = false;  // code has given the box the focus, and nothing was typed since
  struct Version {
    std::string text;
    std::size_t caret;
  };
  void turn(std::vector<Version>& from, std::vector<Version>& to);
  std::vector<Version> _undo, _redo;
  std::string _written;     // by the last change: what code has written since has no versions
  std::size_t _goesOn = 0;  // a letter there belongs to the same version as those before it
};

}  // namespace engine
