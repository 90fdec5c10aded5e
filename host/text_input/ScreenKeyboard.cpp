#include "host/text_input/ScreenKeyboard.h"

#include "base/Text.h"
#include "host/text_input/editing.h"

namespace host {

using namespace vuxel;

namespace {

constexpr double GAP = 6;

std::string pictureOf(const std::string& name, ReturnKey returnKey) {
  static const std::string PICTURES = "kvrasset://textures/device/";
  if (name == "Shift") return PICTURES + "shift.png";
  if (name == "Erase") return PICTURES + "erase.png";
  if (name != "Return") return "";
  switch (returnKey) {
    case ReturnKey::Next: return PICTURES + "next.png";
    case ReturnKey::Done: return PICTURES + "done.png";
    case ReturnKey::Search: return PICTURES + "search.png";
    case ReturnKey::Default: return PICTURES + "return.png";
  }
  return "";
}

}  // namespace

std::vector<ScreenKeyboard::Row> ScreenKeyboard::rows() const {
  const auto each = [](std::string_view signs, double width = 1) {
    Row row;
    for (const char sign : signs) row.push_back({std::string(1, sign), width});
    return row;
  };
  const auto between = [&](const Key& first, std::string_view signs, const Key& last) {
    Row row = each(signs);
    row.insert(row.begin(), first);
    row.push_back(last);
    return row;
  };
  if (props.type == TextInput::Number) {
    constexpr double QUARTER = 2.5;
    std::vector<Row> rows = {each("123", QUARTER), each("456", QUARTER), each("789", QUARTER), each(",0.", QUARTER)};
    const char* const LAST[] = {"-", " ", "Erase", "Return"};
    for (int i = 0; i < ROWS; ++i) rows[i].push_back({LAST[i], QUARTER});
    return rows;
  }
  const bool hasSigns = state.page == KeyPage::Signs;
  const Row last = {{hasSigns ? "ABC" : "123", 1.5}, {",", 1}, {" ", 4.5}, {".", 1}, {"Return", 2}};
  if (hasSigns) return {each("1234567890"), each("@#$_&-+()/"), between({"=", 1.5}, "*\"':;!?", {"Erase", 1.5}), last};
  if (state.page == KeyPage::Capitals)
    return {each("QWERTYUIOP"), each("ASDFGHJKL"), between({"Shift", 1.5}, "ZXCVBNM", {"Erase", 1.5}), last};
  return {each("qwertyuiop"), each("asdfghjkl"), between({"Shift", 1.5}, "zxcvbnm", {"Erase", 1.5}), last};
}

void ScreenKeyboard::willUpdate(const Props& next) {
  if (!(next.box == props.box)) setState(&ScreenKeyboardState::page, KeyPage::Letters);
}

Element ScreenKeyboard::render() {
  const std::vector<Row> keys = rows();
  Children lines;
  for (int i = 0; i < ROWS; ++i) {
    Children line;
    for (const Key& key : keys[i]) {
      const bool isSign = key.name.size() == 1;  // a capital and its letter are one key: a finger may rest on it
      line.push_back({key.name == " " ? "Space" : isSign ? lowered(key.name) : key.name, keyOf(key)});
    }
    lines.push_back({"Row" + std::to_string(i + 1), vuxel::Row({Size = {WHOLE, 1.0 / ROWS * WHOLE - GAP}, Gap = GAP,
                                                                HorizontalAlignment = Align::Center},
                                                               std::move(line))});
  }
  return Column({Size = WHOLE, Gap = GAP, VerticalAlignment = Align::Center}, std::move(lines));
}

Element ScreenKeyboard::keyOf(const Key& key) {
  const bool isSign = key.name.size() == 1;
  const bool isReturn = key.name == "Return";
  const bool isOn = key.name == "Shift" && state.page == KeyPage::Capitals;
  const bool isAccented = isReturn && props.returnKey != ReturnKey::Default;
  const Color letters = props.isDark ? rgb(94, 98, 104) : rgb(255, 255, 255);
  const Color others = props.isDark ? rgb(58, 61, 66) : rgb(176, 181, 189);
  const Color ink = props.isDark || isAccented ? rgb(255, 255, 255) : rgb(20, 21, 23);
  const std::string picture = pictureOf(key.name, props.returnKey);
  const Element label = picture.empty()
                            ? TextLabel({Size = WHOLE, Text = key.name, TextSize = isSign ? 22 : 15, TextColor = ink})
                            : ImageLabel({Size = 22, At = HALF, Image = picture, ImageColor = ink});
  Attributes attributes = {Size = {key.width / 10 * WHOLE - GAP, WHOLE}, Image = "kvrasset://textures/device/key.png",
                           SliceCenter = {6, 6, 7, 7},
                           ImageColor = isAccented       ? rgb(0, 132, 232)
                                        : isSign || isOn ? letters
                                                         : others};
  if (key.name == "Erase") {
    constexpr double FIRST_PAUSE = 0.45;
    return ImageButton(
        {attributes, InputStart = [this] { erase(FIRST_PAUSE); }, InputEnd = [this] { _erasing.cancel(); }},
        {{"Label", label}});
  }
  return ImageButton({attributes, Activated = [this, name = key.name] { press(name); }}, {{"Label", label}});
}

void ScreenKeyboard::press(const std::string& name) {
  const KeyPage page = state.page;
  if (name == "Return") return editing().pressReturnOnScreen();
  if (name == "Shift") {
    return setState(&ScreenKeyboardState::page, page == KeyPage::Capitals ? KeyPage::Letters : KeyPage::Capitals);
  }
  if (name == "123") return setState(&ScreenKeyboardState::page, KeyPage::Signs);
  if (name == "ABC") return setState(&ScreenKeyboardState::page, KeyPage::Letters);
  editing().type(name);
  if (page == KeyPage::Capitals) setState(&ScreenKeyboardState::page, KeyPage::Letters);
}

void ScreenKeyboard::erase(double pause) {
  constexpr double NEXT_PAUSE = 0.07;
  editing().perform(engine::EditCommand::Erase);
  _erasing = engine::after(pause, [this] { erase(NEXT_PAUSE); });
}

}  // namespace host
