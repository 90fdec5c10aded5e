/*
 * Keeps one text box in focus and turns typed text and keys into edits of its Text. Edits go
 * through replace(), which writes the text and sets the caret, while plain caret moves go through
 * place(). Handlers run while the focus changes and may move it again, so state is settled before
 * they fire and checked after.
 */
#include "engine/Editing.h"

#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/Object.h"
#include "engine/Painter.h"
#include "engine/TextEngine.h"

namespace engine {

namespace {

const std::string& textOf(const Object& box) { return std::get<std::string>(box.value(AttributeId::Text)); }

}  // namespace

std::size_t Editing::caret() const {
  if (!_box) return 0;
  const std::string& text = textOf(*_box);
  if (_caret >= text.size()) return text.size();
  std::size_t at = 0;  // code may have written another text since
  // Walks whole clusters from the start and keeps the last boundary not past _caret: with _caret 2
  // and a first cluster of 3 bytes the result is 0.
  for (std::size_t next = nextCluster(text, at); next <= _caret && next > at; next = nextCluster(text, at)) at = next;
  return at;
}

void Editing::begin(Object& box, const Input* cause) {
  if (box.kind() != Kind::TextBox) throw Error("Only a text box takes the focus");
  if (_box.get() == &box || !box.isLive()) return;
  // Taken before end(), whose LostFocus handlers may move the focus or remove this box.
  const ObjectRef next = box.ref();
  end(false, cause);
  if (_box || !next) return;  // a handler has decided otherwise
  _box = next;
  _caret = std::string::npos;
  _engine.painter().invalidate();
  if (box.get(ClearTextOnFocus)) box.set(Text = "");
  if (_box == next) box.fire(GainedFocus);
}

void Editing::end(bool isEnterPressed, const Input* cause) {
  if (!_box) return;
  // The focus is given up before the event fires, so a handler may begin() another box, and a
  // nested end() returns at once.
  const ObjectRef box = std::exchange(_box, {});
  _engine.painter().invalidate();
  box->fire(LostFocus, isEnterPressed, cause);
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
      if (at > 0) place(previousCluster(text, at));
      break;
    case KeyCode::Right:
      if (at < text.size()) place(nextCluster(text, at));
      break;
    case KeyCode::Home:
      // In "ab\ncd" with the caret at 4 this finds the break at 2 and goes to 3. At 0 the
      // subtraction would wrap round.
      place(at == 0 ? 0 : text.rfind('\n', at - 1) + 1);  // npos + 1 is 0
      break;
    case KeyCode::End: place(text.find('\n', at)); break;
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
  // Set before the text, so whatever the change sets off reads the new caret. Putting "xy" over
  // the b of "abc" gives 3; a caret at the end becomes npos instead.
  _caret = from + with.size() == text.size() ? std::string::npos : from + with.size();
  _box->set(Text = std::move(text));
}

void Editing::place(std::size_t caret) {
  _caret = caret >= textOf(*_box).size() ? std::string::npos : caret;
  _engine.painter().invalidate();
}

}  // namespace engine
