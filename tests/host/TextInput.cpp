#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/input/Editing.h"
#include "host/text_input/TextInputLayer.h"

namespace {

class TextInputTest : public testing::Test {
 protected:
  explicit TextInputTest(engine::Platform platform = engine::Platform::IOS) {
    rig.host().device.kind = platform;
    layer.emplace(rig.engine());
    const ObjectRef page =
        create(Kind::ScreenLayer, {}, {box, create(Kind::TextButton, {Size = 50, Position = {0, 200}})});
    page->setParent(&rig.engine().root());
    rig.step();
  }
  void tap(const std::string& name) {
    const ObjectRef sign = rig.findText(name);
    rig.tap(sign ? *sign : rig.find(name));
    rig.advance(0.1);
  }
  bool hasKeyboard() { return static_cast<bool>(rig.findText("q")); }

  std::vector<std::string> log;  // outlives the engine, whose end tells handlers too
  Rig rig{{.viewport = {400, 800}}};
  std::optional<host::TextInputLayer> layer;
  const ObjectRef box = create(Kind::TextBox, {Size = {300, 40}, Position = {0, 100}, ReturnKeyType = ReturnKey::Next,
                                               TextXAlignment = Align::Start, ClearTextOnFocus = false,
                                               ReturnPressed = [this] { log.push_back("return"); },
                                               LostFocus = [this] { log.push_back("left"); }});
};

TEST_F(TextInputTest, AKeyboardComesWithTheFocusAndTakesItsRoom) {
  engine::Keyboard& keyboard = rig.host().keyboard;
  const Connection visible = keyboard.visible.changed.connect([&] {
    if (keyboard.visible.get()) log.push_back("room from " + std::to_string(std::lround(keyboard.top.get())));
  });
  EXPECT_FALSE(hasKeyboard());
  rig.focus(*box);
  rig.advance(keyboard.duration.get() + 0.1);
  EXPECT_TRUE(hasKeyboard());
  const std::string from = "room from " + std::to_string(std::lround(800 - keyboard.height.get()));
  EXPECT_EQ(log, std::vector{from});
  EXPECT_NEAR(rig.find("Device/Keyboard").get(PositionOnScreen).y, keyboard.top.get(), 0.01);
  rig.set("screen.viewport", Json::List{800, 400});  // the device is turned
  rig.step();
  EXPECT_NEAR(rig.find("Device/Keyboard").get(PositionOnScreen).y, keyboard.top.get(), 0.01);
  rig.tap({10, 210});
  rig.advance(1);
  EXPECT_FALSE(hasKeyboard());
  EXPECT_FALSE(keyboard.visible.get());
}

TEST_F(TextInputTest, TheKeyboardIsDarkWhereTheAppIs) {
  for (const auto& [theme, isDark] : {std::pair{"", true}, {"Dark", true}, {"Light", false}, {"Classic", false}}) {
    rig.host().native.theme.set(theme);
    rig.focus(*box);
    rig.advance(1);
    EXPECT_EQ(rig.find("Device/Keyboard").get(BackgroundColor).r < 0.5, isDark) << theme;
    rig.engine().input().release();
    rig.advance(1);
  }
}

TEST_F(TextInputTest, FastFingersLoseNoLetter) {
  rig.focus(*box);
  rig.advance(1);
  tap("Shift");
  for (const char* const name : {"R", "A", "L", "L", "Y"})
    rig.tap(*rig.findText(name));  // before the capitals have gone
  rig.advance(0.5);
  EXPECT_EQ(box->get(Text), "Rally");

  tap("Shift");
  const int first = rig.press(rig.findText("R")->get(PositionOnScreen) + Vector2{5, 5});
  const int second = rig.press(rig.findText("A")->get(PositionOnScreen) + Vector2{5, 5});
  rig.release(first);
  rig.advance(0.1);
  rig.release(second);  // where the capitals have gone meanwhile
  rig.advance(0.1);
  EXPECT_EQ(box->get(Text), "RallyRa");

  for (const char* const name : {"123", "n"}) rig.tap(*rig.findText(name));  // where the "!" will be
  rig.advance(0.1);
  EXPECT_EQ(box->get(Text), "RallyRa!");
}

TEST_F(TextInputTest, ItsKeysTypeAndTheProgramHearsOfTheTextOnly) {
  int inputs = 0;
  rig.focus(*box);
  rig.advance(1);
  const Connection began = rig.engine().input().began.connect([&](const Input&, bool) { ++inputs; });
  for (const char* const name : {"o", "Shift", "K", "k", "123", "!", "Space", "Erase"}) tap(name);
  EXPECT_EQ(box->get(Text), "oKk!");
  const int contact = rig.press({rig.find("Erase").get(PositionOnScreen) + Vector2{5, 5}});
  rig.advance(0.7);
  rig.release(contact);
  rig.advance(1);
  EXPECT_EQ(box->get(Text), "");  // it goes on while the key is held
  EXPECT_TRUE(log.empty());
  tap("Return");
  EXPECT_EQ(log, (std::vector<std::string>{"return", "left"}));
  EXPECT_EQ(inputs, 0);
}

TEST_F(TextInputTest, AMenuCopiesAndPastes) {
  box->set(Text = "word");
  for (int i = 0; i < 3; ++i) rig.tap({10, 120}), rig.step();  // the second and third tap select
  tap("Copy");
  EXPECT_EQ(rig.host().clipboard.get(), "word");
  EXPECT_FALSE(rig.engine().root().findBelow("Copy"));
  rig.advance(1);
  rig.tap({10, 120});
  rig.advance(0.1);
  tap("Paste");
  tap("o");
  EXPECT_EQ(box->get(Text), "wordo");
  rig.advance(1);
  rig.tap({10, 120});
  rig.advance(1);
  rig.tap({10, 120});  // where the caret stands
  rig.advance(0.1);
  tap("SelectAll");
  tap("Cut");
  EXPECT_EQ(box->get(Text), "");
}

TEST_F(TextInputTest, ADoubleTapOnSelectAllOnlySelects) {
  box->set(Text = "A message as long as the box");
  rig.host().clipboard.set("pasted");
  for (int i = 0; i < 2; ++i) {
    rig.tap({150, 120});
    rig.advance(1);
  }
  const Vector2 place = rig.find("SelectAll").get(PositionOnScreen) + Vector2{30, 20};
  for (int i = 0; i < 2; ++i) {
    rig.tap(place);
    rig.advance(0.2);
  }
  EXPECT_EQ(box->get(Text), "A message as long as the box");
}

class OnADesk : public TextInputTest {
 protected:
  OnADesk() : TextInputTest(engine::Platform::Windows) {}
};

TEST_F(OnADesk, TheMenuIsTheRightMouseButtons) {
  rig.host().clipboard.set("pasted");
  for (const InputState state : {InputState::Begin, InputState::End})
    rig.engine().input().queue({.kind = InputKind::RightMouse, .state = state, .position = {10, 120}});
  rig.advance(0.5);
  EXPECT_FALSE(hasKeyboard());
  tap("Paste");
  EXPECT_EQ(box->get(Text), "pasted");
}

}  // namespace
