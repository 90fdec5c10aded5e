#include "engine/input/Editing.h"

#include <cmath>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/painting/Painter.h"
#include "engine/text/Boundaries.h"
#include "engine/text/TextEngine.h"

namespace engine {

namespace {

constexpr double BLINK = 0.5;

const std::string& textOf(const Object& box) { return box.peek(Text); }

}  // namespace

std::size_t Editing::caret() const {
  if (!_box) return 0;
  const std::string& text = textOf(*_box);
  if (_caret >= text.size()) return text.size();
  std::size_t at = 0;  // code may have written another text since
  for (std::size_t next = nextCluster(text, at); next <= _caret && next > at; next = nextCluster(text, at)) at = next;
  return at;
}

bool Editing::showsCaret() const { return _box && std::fmod(_engine.now() - _since, 2 * BLINK) < BLINK; }

double Editing::untilBlink() const { return _box ? BLINK - std::fmod(_engine.now() - _since, BLINK) : HUGE_VAL; }

void Editing::begin(Object& box, const Input* cause) {
  if (box.kind() != Kind::TextBox) throw Error("Only a text box takes the focus");
  const bool isTap = cause && (cause->kind == InputKind::Touch || cause->kind == InputKind::Mouse);
  const auto caretThere = [&] {
    if (!isTap) return std::string::npos;
    _engine.layouter().update();
    return _engine.text().offsetAt(box, pointIn(box, cause->position));
  };
  if (_box.get() == &box && isTap) move(caretThere());
  if (_box.get() == &box || !box.isLive()) return;
  const ObjectRef next = box.ref();
  end(false, cause);
  if (_box || !next) return;               // a handler has decided otherwise
  const std::size_t caret = caretThere();  // before the text moves to keep it in sight
  _box = next;
  move(caret);
  if (box.get(ClearTextOnFocus)) box.set(Text = "");
  if (_box == next) box.fire(changed(IsFocused));
  if (_box == next) box.fire(GainedFocus);
}

void Editing::end(bool isEnterPressed, const Input* cause) {
  if (!_box) return;
  const ObjectRef box = std::exchange(_box, {});
  _engine.painter().invalidate();
  box->fire(changed(IsFocused));
  if (box) box->fire(LostFocus, isEnterPressed, cause);
}

void Editing::type(std::string text) {
  if (!_box) return;
  std::erase(text, '\r');
  if (!_box->get(ManyLines)) std::erase(text, '\n');
  replace(caret(), caret(), text);
}

void Editing::press(const Input& key) {
  if (!_box || key.state == InputState::End || key.state == InputState::Cancel) return;
  const std::string& text = textOf(*_box);
  const std::size_t at = caret();
  constexpr double FAR = 1e9;
  switch (key.key) {
    case KeyCode::Return:
      if (_box->get(ManyLines)) {
        type("\n");
      } else if (!_box->get(ManualFocusRelease)) {
        end(true, &key);
      }
      break;
    case KeyCode::Backspace:
      if (at > 0) replace(previousCluster(text, at), at, {});
      break;
    case KeyCode::Delete:
      if (at < text.size()) replace(at, nextCluster(text, at), {});
      break;
    case KeyCode::Left:
      if (at > 0) move(previousCluster(text, at));
      break;
    case KeyCode::Right:
      if (at < text.size()) move(nextCluster(text, at));
      break;
    case KeyCode::Home: moveAcross(-FAR, 0); break;
    case KeyCode::End: moveAcross(FAR, 0); break;
    case KeyCode::Up:
    case KeyCode::Down: {
      if (!_box->get(ManyLines)) break;
      _engine.layouter().update();
      const double column = _column.value_or(_engine.text().caretAt(*_box, at).min.x);
      moveAcross(column, key.key == KeyCode::Up ? -1 : 1);
      _column = column;
      break;
    }
    default: break;
  }
}

void Editing::pressReturnOnScreen() {
  if (!_box) return;
  const ObjectRef box = _box;
  const Input key{.kind = InputKind::Key, .key = KeyCode::Return};
  if (box->get(ManyLines)) type("\n");
  if (!box) return;
  box->fire(ReturnPressed);
  if (_box == box && !box->get(ManyLines) && !box->get(ManualFocusRelease)) end(true, &key);
}

void Editing::replace(std::size_t from, std::size_t to, std::string_view with) {
  std::string text = textOf(*_box);
  text.replace(from, to - from, with);
  place(from + with.size() == text.size() ? std::string::npos : from + with.size());
  _box->set(Text = std::move(text));
}

void Editing::moveAcross(double x, int lines) {
  _engine.layouter().update();
  const Rect caret = _engine.text().caretAt(*_box, this->caret());
  move(_engine.text().offsetAt(*_box, {x, caret.min.y + caret.size().y * (lines + 0.5)}));
}

void Editing::move(std::size_t caret) { place(caret >= textOf(*_box).size() ? std::string::npos : caret); }

void Editing::place(std::size_t caret) {
  _caret = caret;
  _since = _engine.now();
  _column.reset();
  _engine.painter().invalidate();
}

}  // namespace engine
