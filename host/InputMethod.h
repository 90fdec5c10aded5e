#pragma once

#include <string>

#include "engine/ObjectRef.h"

class Engine;
union SDL_Event;
struct SDL_KeyboardEvent;

namespace host {

// Types into the text box that has the focus, by the keyboard or by an input method. That composes a word of several
// keys, and shows beside the caret what the word may become.
class InputMethod {
 public:
  explicit InputMethod(Engine& engine) : _engine(engine) {}

  void take(const SDL_Event& text);             // typed, or being composed
  void keyComes(const SDL_KeyboardEvent& key);  // before it does anything
  void keep();                     // what is being composed, as it is: somebody presses elsewhere, or leaves
  void follow(Vector2 stretched);  // the caret, once a frame; so many points of the screen for each of the window

 private:
  void type(std::string text);
  void compose(std::string text);
  void takeWordBefore(const SDL_KeyboardEvent& key);
  void stop();

  Engine& _engine;
  ObjectRef _box;
  Vector2 _caret;            // in the window
  std::string _composed;     // so far
  std::string _interrupted;  // by a sign that was typed: it goes on behind that, unless it has ended
  std::string _kept;         // it may still be handed on
  bool _isShortcut = false;  // the last key was one: nobody means its letter
};

}  // namespace host
