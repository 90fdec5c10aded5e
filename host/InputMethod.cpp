#include "host/InputMethod.h"

#include <SDL.h>

#include <cmath>
#include <utility>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Editing.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/text/TextEngine.h"

namespace host {

namespace {

bool next(SDL_Event& text, SDL_eventaction action) {
  return SDL_PeepEvents(&text, 1, action, SDL_TEXTEDITING, SDL_TEXTEDITING_EXT) > 0;
}

bool hasControl(const SDL_Keysym& key) { return (key.mod & KMOD_CTRL) != 0 && (key.mod & KMOD_ALT) == 0; }

bool isSign(const SDL_Keysym& key) {
  if (key.sym >= SDLK_KP_DIVIDE && key.sym <= SDLK_KP_PLUS) return true;
  if (key.sym >= SDLK_KP_1 && key.sym <= SDLK_KP_PERIOD) return (key.mod & KMOD_NUM) != 0;
  return key.sym >= SDLK_SPACE && key.sym != SDLK_DELETE && (key.sym & SDLK_SCANCODE_MASK) == 0;
}

// The sign that it helps to write comes with another key.
bool isModifier(const SDL_Keysym& key) { return key.sym >= SDLK_LCTRL && key.sym <= SDLK_RGUI; }

}  // namespace

void InputMethod::take(const SDL_Event& text) {
  switch (text.type) {
    case SDL_TEXTINPUT: return type(text.text.text);
    case SDL_TEXTEDITING: return compose(text.edit.text);
    case SDL_TEXTEDITING_EXT:  // a long one
      compose(text.editExt.text);
      return SDL_free(text.editExt.text);
    default: return;
  }
}

void InputMethod::type(std::string text) {
  if (!text.starts_with(_composed)) _interrupted = _composed;
  _composed.clear();
  if (_kept.starts_with(text)) {  // a long one comes in pieces
    _kept.erase(0, text.size());
  } else if (!std::exchange(_isShortcut, false)) {
    _engine.input().queueText(std::move(text));
  }
}

void InputMethod::compose(std::string text) {
  if (!text.empty()) _kept.clear();
  _interrupted.clear();
  _composed = text;
  _engine.input().queueComposing(std::move(text));
}

void InputMethod::keyComes(const SDL_KeyboardEvent& key) {
  const bool isDown = key.state == SDL_PRESSED;
  if (isDown && !_composed.empty() && !isModifier(key.keysym)) takeWordBefore(key);
  _kept.clear();
  _isShortcut = isDown && isSign(key.keysym) && hasControl(key.keysym);
  if (_isShortcut) keep();  // a slow one ends the word only after it
}

// An input method hands on the key that ends a word, and with it the sign that this key types, before the word itself.
void InputMethod::takeWordBefore(const SDL_KeyboardEvent& key) {
  SDL_Event text, sign;
  const bool hasSign = isSign(key.keysym) && !hasControl(key.keysym) && next(sign, SDL_GETEVENT);
  for (bool isThere = false; next(text, SDL_PEEKEVENT) && (!isThere || text.type == SDL_TEXTINPUT);) {
    next(text, SDL_GETEVENT);
    isThere = text.type == SDL_TEXTINPUT;
    take(text);
  }
  if (hasSign) take(sign);
}

void InputMethod::keep() {
  if (_composed.empty()) return;
  _engine.input().queueText(_composed);
  stop();
  SDL_StartTextInput();
}

void InputMethod::stop() {  // only so does an input method forget what it has
  if (!_composed.empty()) _kept = std::exchange(_composed, {});
  _interrupted.clear();
  SDL_StopTextInput();
}

void InputMethod::follow(Vector2 stretched) {
  const ObjectRef box = _engine.input().focusedBox();
  if (!(box == _box)) {
    _box = box;
    stop();
    if (box) SDL_StartTextInput();
  }
  if (!box) return;
  if (!_interrupted.empty()) compose(std::exchange(_interrupted, {}));
  _engine.layouter().update();
  const Rect caret = _engine.text().caretAt(*box, _engine.input().editing().caret());
  const Vector2 corner = engine::pointFrom(*box, caret.min) + _engine.layouter().area().min;
  const Vector2 place = {std::round(corner.x / stretched.x), std::round(corner.y / stretched.y)};
  if (std::exchange(_caret, place) == place) return;
  const SDL_Rect rect{static_cast<int>(place.x), static_cast<int>(place.y), 1,
                      static_cast<int>(std::ceil(caret.size().y / stretched.y))};
  SDL_SetTextInputRect(&rect);
}

}  // namespace host
