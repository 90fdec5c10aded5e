#include "engine/input/Editing.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Padding.h"
#include "engine/painting/Painter.h"
#include "engine/text/Boundaries.h"
#include "engine/text/TextEngine.h"

namespace engine {

namespace {

constexpr double BLINK = 0.5;

const std::string& textOf(const Object& box) { return box.peek(Text); }

bool isSecret(const Object& box) { return box.get(TextInputType) == TextInput::Password; }

}  // namespace

// How far a key goes.
enum class Editing::Step : std::uint8_t { Cluster, Word, Line, Text };

std::size_t Editing::caret() const { return known(_caret); }

TextRange Editing::selection() const {
  const auto [begin, end] = std::minmax(known(_anchor), known(_caret));
  return {begin, end};
}

std::size_t Editing::known(std::size_t offset) const {
  if (!_box) return 0;
  const std::string& text = textOf(*_box);
  if (offset >= text.size()) return text.size();
  std::size_t at = 0;  // code may have written another text since
  for (std::size_t next = nextCluster(text, at); next <= offset && next > at; next = nextCluster(text, at)) at = next;
  return at;
}

bool Editing::showsCaret() const {
  return _box && selection().isEmpty() && std::fmod(_engine.now() - _since, 2 * BLINK) < BLINK;
}

double Editing::untilBlink() const { return _box ? BLINK - std::fmod(_engine.now() - _since, BLINK) : HUGE_VAL; }

void Editing::begin(Object& box, const Input* cause) {
  if (box.kind() != Kind::TextBox) throw Error("Only a text box takes the focus");
  const bool isTap = cause && cause->kind <= InputKind::RightMouse;
  if (_box.get() == &box && isTap) point(cause->position);
  if (_box.get() == &box || !box.isLive()) return;
  const ObjectRef next = box.ref();
  end(false, cause);
  if (_box || !next) return;  // a handler has decided otherwise
  const std::size_t caret = isTap ? offsetAt(box, cause->position) : std::string::npos;
  _undo.clear();
  _redo.clear();
  _isUntouched = !cause;
  _box = next;  // from now on the text moves to keep the caret in sight
  place(caret);
  if (box.get(ClearTextOnFocus)) box.set(Text = "");
  if (_box == next) box.fire(changed(IsFocused));
  if (_box == next) box.fire(GainedFocus);
}

void Editing::beginSelected(Object& box) {
  begin(box);
  if (_box.get() == &box) perform(EditCommand::SelectAll);
}

void Editing::end(bool isEnterPressed, const Input* cause) {
  if (!_box) return;
  const ObjectRef box = std::exchange(_box, {});
  _engine.painter().invalidate();
  moved.fireGuarded();
  box->fire(changed(IsFocused));
  if (box) box->fire(LostFocus, isEnterPressed, cause);
}

bool Editing::settle() {
  if (!_box || isShown(*_box)) return false;
  end();
  return true;
}

void Editing::type(std::string text) {
  if (!_box) return;
  std::erase(text, '\r');
  if (!_box->get(ManyLines)) std::erase(text, '\n');
  if (!text.empty()) replace(composed().isEmpty() ? selection() : composed(), text);
}

void Editing::compose(std::string text) {
  if (!_box || (text.empty() && composed().isEmpty())) return;
  const std::string before = textOf(*_box);
  const TextRange soFar = composed(), range = soFar.isEmpty() ? selection() : soFar;
  if (replace(range, text)) {
    _composed = {range.begin, range.begin + text.size()};
  } else if (_box && textOf(*_box) == before) {
    _composed = soFar;  // the box has refused the rest
  }
}

TextRange Editing::composed() const { return _box && textOf(*_box) == _written ? _composed : TextRange(); }

void Editing::insert(std::string text) {
  _composed = {};
  type(std::move(text));
}

void Editing::press(const Input& key) {
  if (!_box || key.state == InputState::End || key.state == InputState::Cancel) return;
  const auto isHeld = [&](KeyCode code) { return _engine.input().held(code); };
  const Platform platform = _engine.host().device.kind;
  const bool isApple = platform == Platform::Mac || platform == Platform::IOS;
  const bool isCommand = isHeld(isApple ? KeyCode::Command : KeyCode::Control);
  const bool isByWords = isHeld(isApple ? KeyCode::Alt : KeyCode::Control);
  const bool extends = isHeld(KeyCode::Shift);
  const Step step = isByWords ? Step::Word : isCommand ? Step::Line : Step::Cluster;
  switch (key.key) {
    case KeyCode::Return:
      if (_box->get(ManyLines)) {
        insert("\n");
      } else if (!_box->get(ManualFocusRelease)) {
        end(true, &key);
      }
      break;
    case KeyCode::Backspace: erase(false, step); break;
    case KeyCode::Delete: erase(true, step); break;
    case KeyCode::Left:
    case KeyCode::Right: {
      const bool isForward = key.key == KeyCode::Right;
      const TextRange selected = selection();
      const bool isLeaving = !selected.isEmpty() && !extends && step == Step::Cluster;
      place(isLeaving ? (isForward ? selected.end : selected.begin) : goal(isForward, step), extends);
      break;
    }
    case KeyCode::Home:
    case KeyCode::End: place(goal(key.key == KeyCode::End, isCommand ? Step::Text : Step::Line), extends); break;
    case KeyCode::Up:
    case KeyCode::Down: {
      const bool isForward = key.key == KeyCode::Down;
      if (isApple && isCommand) return place(goal(isForward, Step::Text), extends);
      if (!_box->get(ManyLines)) break;
      _engine.layouter().update();
      const double column = _column.value_or(_engine.text().caretAt(*_box, caret()).min.x);
      place(across(column, isForward ? 1 : -1), extends);
      _column = column;
      break;
    }
    case KeyCode::A:
      if (isCommand) perform(EditCommand::SelectAll);
      break;
    case KeyCode::C:
      if (isCommand) perform(EditCommand::Copy);
      break;
    case KeyCode::V:
      if (isCommand) perform(EditCommand::Paste);
      break;
    case KeyCode::X:
      if (isCommand) perform(EditCommand::Cut);
      break;
    case KeyCode::Z:
      if (isCommand) extends ? turn(_redo, _undo) : turn(_undo, _redo);
      break;
    case KeyCode::Y:
      if (isCommand) turn(_redo, _undo);
      break;
    default: break;
  }
}

void Editing::pressReturnOnScreen() {
  if (!_box) return;
  const ObjectRef box = _box;
  const Input key{.kind = InputKind::Key, .key = KeyCode::Return};
  if (box->get(ManyLines)) insert("\n");
  if (!box) return;
  box->fire(ReturnPressed);
  if (_box == box && !box->get(ManyLines) && !box->get(ManualFocusRelease)) end(true, &key);
}

void Editing::perform(EditCommand command) {
  if (!_box) return;
  const TextRange selected = selection();
  Clipboard& clipboard = _engine.host().clipboard;
  switch (command) {
    case EditCommand::Erase: return erase(false, Step::Cluster);
    case EditCommand::Paste: return insert(clipboard.get());
    case EditCommand::SelectAll: return select(0, std::string::npos);
    case EditCommand::Cut:
    case EditCommand::Copy:
      if (selected.isEmpty() || isSecret(*_box)) return;
      clipboard.set(textOf(*_box).substr(selected.begin, selected.end - selected.begin));
      if (command == EditCommand::Cut) replace(selected, {});
  }
}

void Editing::select(std::size_t from, std::size_t caret) {
  if (!_box) return;
  place(from);
  place(caret, true);
}

void Editing::point(Vector2 at, int presses, bool extends) {
  if (!_box) return;
  const std::size_t offset = offsetAt(*_box, at);
  if (presses <= 1) return place(offset, extends);
  if (presses > 2 || isSecret(*_box)) return perform(EditCommand::SelectAll);
  const std::string& text = textOf(*_box);
  const double x = pointIn(*_box, at).x, line = _engine.text().caretAt(*_box, offset).min.y;
  const auto isOn = [&](const TextPiece& piece) {  // its last letter, on the half that is nearer to the next one
    const auto isHit = [=](const Rect& place) { return place.min.y == line && place.min.x <= x && x < place.max.x; };
    return piece.end == offset && std::ranges::any_of(_engine.text().placesOf(*_box, piece.begin, piece.end), isHit);
  };
  for (const TextPiece& piece : wordsOf(text)) {
    if (piece.end > offset || piece.end == text.size() || isOn(piece)) return select(piece.begin, piece.end);
  }
}

bool Editing::isSelected(Vector2 at) const {
  if (!_box) return false;
  const std::size_t offset = offsetAt(*_box, at);
  const TextRange selected = selection();
  return offset >= selected.begin && offset <= selected.end;
}

// Beside a text that is longer than its box lies what can be seen there; a drag out of the box goes on to the rest.
std::size_t Editing::offsetAt(const Object& box, Vector2 point) const {
  _engine.layouter().update();
  Vector2 place = pointIn(box, point);
  const Vector2 size = box.placement.size;
  if (Rect({}, size).contains(place)) {
    const Padding padding(box);
    const Vector2 least = padding.corner(size), most = least + padding.inside(size);
    place = {std::clamp(place.x, least.x, most.x), std::clamp(place.y, least.y, most.y)};
  }
  return _engine.text().offsetAt(box, place);
}

std::size_t Editing::across(double x, int lines) const {
  _engine.layouter().update();
  const Rect from = _engine.text().caretAt(*_box, caret());
  return _engine.text().offsetAt(*_box, {x, from.min.y + from.size().y * (lines + 0.5)});
}

std::size_t Editing::lineEnd(bool isForward) const {
  _engine.layouter().update();
  const std::shared_ptr<const TextBlock> block = _engine.text().blockOf(*_box);
  const auto next = std::ranges::upper_bound(block->lines, caret(), {}, &TextLine::begin);
  const TextLine& line = *std::prev(next);
  if (!isForward) return line.begin;
  // The place behind the last letter of a line that goes on below is shown there.
  const bool isBroken = next != block->lines.end() && next->begin == line.end;
  return isBroken ? previousCluster(textOf(*_box), line.end) : line.end;
}

std::size_t Editing::goal(bool isForward, Step step) const {
  const std::string& text = textOf(*_box);
  const std::size_t from = caret();
  const std::size_t end = isForward ? text.size() : 0;
  if (step == Step::Cluster) return isForward ? nextCluster(text, from) : previousCluster(text, from);
  if (step == Step::Text || isSecret(*_box)) return end;
  if (step == Step::Line) return lineEnd(isForward);
  std::size_t before = 0;
  for (const TextPiece& piece : wordsOf(text)) {
    if (!piece.isWord) continue;
    if (isForward && piece.end > from) return piece.end;
    if (!isForward && piece.begin >= from) break;
    before = piece.begin;
  }
  return isForward ? end : before;
}

void Editing::erase(bool isForward, Step step) {
  _composed = {};
  const TextRange selected = selection();
  const auto [begin, end] = std::minmax(caret(), goal(isForward, step));
  const TextRange range = selected.isEmpty() ? TextRange{begin, end} : selected;
  if (!range.isEmpty()) replace(range, {});
}

void Editing::remember(TextRange range, std::string_view with) {
  _isUntouched = false;
  constexpr std::size_t MOST = 100;
  const std::string& text = textOf(*_box);
  if (isSecret(*_box) || !composed().isEmpty()) return;
  if (text != _written) _undo.clear();
  const bool isLetter = range.isEmpty() && with != " " && nextCluster(std::string(with), 0) == with.size();
  const bool isKept = !_undo.empty() && (_undo.back().text == text || (isLetter && range.begin == _goesOn));
  if (!isKept) _undo.push_back({text, _caret});
  if (_undo.size() > MOST) _undo.erase(_undo.begin());
  _goesOn = isLetter ? range.begin + with.size() : std::string::npos;
  _redo.clear();
}

void Editing::turn(std::vector<Version>& from, std::vector<Version>& to) {
  if (from.empty() || textOf(*_box) != _written) return;
  to.push_back({textOf(*_box), _caret});
  Version version = std::move(from.back());
  from.pop_back();
  _goesOn = std::string::npos;
  put(version.caret, false);
  _written = version.text;
  _box->set(Text = std::move(version.text));
}

bool Editing::replace(TextRange range, std::string_view with) {
  remember(range, with);
  const std::string before = textOf(*_box);
  const std::size_t caret = _caret, anchor = _anchor;
  std::string text = before;
  text.replace(range.begin, range.end - range.begin, with);
  const std::size_t behind = range.begin + with.size();
  put(behind == text.size() ? std::string::npos : behind, false);
  _box->set(Text = text);
  if (!_box) return false;
  _written = textOf(*_box);  // a handler may have refused some of it
  if (_written == before && _written != text) select(anchor, caret);
  return _written == text;
}

void Editing::place(std::size_t caret, bool extends) {
  put(caret >= textOf(*_box).size() ? std::string::npos : caret, extends);
}

void Editing::put(std::size_t caret, bool extends) {
  _caret = caret;
  if (!extends) _anchor = caret;
  _composed = {};
  _since = _engine.now();
  _column.reset();
  _engine.painter().invalidate();
  moved.fireGuarded();
}

}  // namespace engine
