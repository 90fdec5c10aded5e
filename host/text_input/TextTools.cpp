#include "host/text_input/TextTools.h"

#include "engine/Host.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/text/TextEngine.h"
#include "host/text_input/editing.h"

namespace host {

using namespace vuxel;

namespace {

constexpr double BUTTON = 44;
constexpr double DISTANCE = 10;  // of the menu, from the text
constexpr double GRIP = 16;
constexpr double GRIP_REACH = 36;  // for a finger

bool hasFingers() { return engine::isMobile(engine::current().host().device.kind); }

// Where a caret would stand, on the screen; nothing where the box has scrolled or cut it away.
std::optional<Rect> placeOf(const Object& box, std::size_t offset) {
  const Rect caret = engine::current().text().caretAt(box, offset);
  const Vector2 size = box.get(SizeOnScreen);
  if (caret.min.x < -1 || caret.min.x > size.x + 1 || caret.max.y < 0 || caret.min.y > size.y) return {};
  return Rect(engine::pointFrom(box, caret.min), engine::pointFrom(box, caret.max));
}

}  // namespace

void TextTools::init() {
  engine::InputService& input = engine::current().input();
  listen(input.menuWanted, [this](Vector2 at) { open(at.x); });
  listen(input.began, [this](const Input&, bool) { close(); });
  listen(input.editing().moved, [this] { later([this] { follow(); }); });
}

void TextTools::follow() {
  const ObjectRef box = editing().box();
  if (!(box == _box)) {
    _box = box;
    _moved = box ? box->on(changed(PositionOnScreen), [this] { follow(); }) : Connection();
  }
  if (!box) return setState([](TextToolsState& now) { now = {}; });
  const engine::TextRange selected = editing().selection();
  const bool isSecret = box->get(TextInputType) == TextInput::Password;
  const std::size_t length = box->get(Text).size();
  setState([&](TextToolsState& now) {
    if (!(selected == now.selected)) now.menuX.reset();
    now.selected = selected;
    now.first = placeOf(*box, selected.begin);
    now.last = placeOf(*box, selected.end);
    now.mayCopy = !selected.isEmpty() && !isSecret;
    now.maySelect = selected.end - selected.begin < length;
  });
}

void TextTools::open(double x) {
  follow();
  setState([&](TextToolsState& now) {
    now.mayPaste = !engine::current().host().clipboard.get().empty();
    if (now.mayCopy || now.mayPaste || now.maySelect) now.menuX = x;
  });
}

void TextTools::close() {
  setState([](TextToolsState& now) { now.menuX.reset(); });
}

Element TextTools::render() {
  const bool hasGrips = hasFingers() && !state.selected.isEmpty();
  return Fragment({{"First", hasGrips && state.first ? grip(*state.first, true) : nothing},
                   {"Last", hasGrips && state.last ? grip(*state.last, false) : nothing},
                   {"Menu", state.menuX ? menu() : nothing}});
}

Element TextTools::menu() {
  using enum engine::EditCommand;
  Children buttons;
  const auto add = [&](const std::string& name, const char* picture, engine::EditCommand command) {
    const auto perform = [this, command] {
      editing().perform(command);
      command == SelectAll ? open(*state.menuX) : close();
    };
    buttons.push_back({name, ImageButton({Size = BUTTON, Activated = perform},
                                         {{"Icon", ImageLabel({Size = 22, At = HALF, Image = picture})}})});
  };
  if (state.mayCopy) add("Cut", "kvrasset://textures/device/cut.png", Cut);
  if (state.mayCopy) add("Copy", "kvrasset://textures/device/copy.png", Copy);
  if (state.mayPaste) add("Paste", "kvrasset://textures/device/paste.png", Paste);
  if (state.maySelect) add("SelectAll", "kvrasset://textures/device/select-all.png", SelectAll);

  const Vector2 screen = engine::current().layouter().area().size();
  const double width = BUTTON * static_cast<double>(buttons.size()) + 12;
  const double top = state.first ? state.first->min.y : 0;
  const double bottom = (state.last ? state.last->max.y : top) + (hasFingers() ? GRIP : 0);
  const double above = top - DISTANCE - BUTTON;
  const Vector2 place = {std::clamp(*state.menuX - width / 2, 4.0, std::max(4.0, screen.x - width - 4)),
                         above >= 4 ? above : std::min(bottom + DISTANCE, screen.y - BUTTON - 4)};
  return ImageLabel({Position = {place.x, place.y}, Size = {width, BUTTON}, Active = true, Padding = {6, 0},
                     Image = "kvrasset://textures/device/key.png", SliceCenter = {6, 6, 7, 7},
                     ImageColor = rgb(45, 48, 53), Layout = Arrange::List, FillDirection = Axis::X},
                    std::move(buttons));
}

Element TextTools::grip(const Rect& end, bool isFirst) {
  // The finger lies below the line whose letters it takes.
  const double lift = end.size().y / 2 + GRIP / 2;
  return ImageButton({Position = {end.min.x, end.max.y + GRIP / 2}, AnchorPoint = {0.5, 0.5}, Size = GRIP_REACH,
                      InputStart =
                          [this, isFirst] {
                            const auto [begin, finish] = state.selected;
                            isFirst ? editing().select(finish, begin) : editing().select(begin, finish);
                          },
                      InputMove =
                          [lift](const Input& input) {
                            editing().point(input.position - Vector2{0, lift}, 1, true);
                          },
                      InputEnd = [this](const Input& input) { open(input.position.x); }},
                     {{"Circle", ImageLabel({Size = GRIP, At = HALF, Image = "kvrasset://textures/device/grip.png",
                                             ImageColor = rgb(0, 162, 255)})}});
}

}  // namespace host
