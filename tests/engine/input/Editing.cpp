#include "engine/layout/Layouter.h"
#include "engine/text/TextEngine.h"
#include "tests/engine/Stage.h"

namespace {

using enum KeyCode;
using engine::measure;

class EditingTest : public Stage {
 protected:
  ObjectRef edit(const std::string& text, Vector2 size, const Attributes& attributes = {}) {
    const ObjectRef box = add(Kind::TextBox, {{}, size},
                              {Text = text, TextSize = 20, TextXAlignment = Align::Start, TextYAlignment = Align::Start,
                               ClearTextOnFocus = false, attributes});
    engine.input().focus(*box);
    return box;
  }
  std::string shown() {  // with a bar where the caret stands
    std::string text = engine.input().focusedBox()->get(Text);
    return text.insert(engine.input().caret(), "|");
  }
  std::string after(std::initializer_list<KeyCode> keys) {
    for (const KeyCode code : keys) key(code);
    return shown();
  }
  double caretIn(const ObjectRef& box) {
    engine.layouter().update();
    return engine.text().caretAt(*box, engine.input().caret()).min.x;
  }
};

TEST_F(EditingTest, KeysTakeGraphemeClustersAsTheyAreSeen) {
  edit("né 🇩🇪👩‍👩‍👧!", {300, 20});
  EXPECT_EQ(after({Left}), "né 🇩🇪👩‍👩‍👧|!");
  EXPECT_EQ(after({Backspace}), "né 🇩🇪|!");
  EXPECT_EQ(after({Left, Left, Left}), "n|é 🇩🇪!");
  EXPECT_EQ(after({Delete}), "n| 🇩🇪!");
  EXPECT_EQ(after({Right, Delete}), "n |!");
  EXPECT_EQ(after({Home, Backspace, Left, Up}), "|n !");
  EXPECT_EQ(after({End, Delete, Right, Down}), "n !|");
  engine.input().focusedBox()->set(Text = "longer");  // the end stays the end
  EXPECT_EQ(shown(), "longer|");
  engine.input().focusedBox()->set(Text = "n !");
  engine.input().queueText("e");
  engine.input().queueText("\u0301");
  engine.step(0);
  EXPECT_EQ(after({Left}), "n !|e\u0301");
}

TEST_F(EditingTest, TheCaretGoesAlongTextFromRightToLeft) {
  const ObjectRef box = edit("ab שלום", {300, 20});
  const double turn = measure("ab ", {}, 20).x;
  const double right = measure("ab שלום", {}, 20).x;
  EXPECT_NEAR(caretIn(box), turn, 0.01);  // behind the last letter, on its left
  EXPECT_EQ(after({Left}), "ab שלו|ם");
  EXPECT_GT(caretIn(box), turn + 1);
  tap({right - 1, 10});
  EXPECT_EQ(shown(), "ab |שלום");
  EXPECT_NEAR(caretIn(box), right, 0.01);
  EXPECT_EQ(after({Left, Left}), "a|b שלום");
  EXPECT_NEAR(caretIn(box), measure("a", {}, 20).x, 0.01);
}

TEST_F(EditingTest, UpAndDownKeepTheirColumnOverShorterLines) {
  edit("world\na\nworld again", {measure("world ag", {}, 20).x, 100}, {ManyLines = true, TextWrap = true});
  EXPECT_EQ(after({Home}), "world\na\nworld |again");  // of the line as it is seen
  EXPECT_EQ(after({Up, End}), "world\na\nworld| again");
  EXPECT_EQ(after({Left, Up}), "world\na|\nworld again");
  EXPECT_EQ(after({Up}), "worl|d\na\nworld again");
  EXPECT_EQ(after({Up, Home}), "|world\na\nworld again");
  EXPECT_EQ(after({Down, Down, Down, Down}), "world\na\nworld |again");
}

TEST_F(EditingTest, ATapPlacesTheCaretAlsoInAScaledPage) {
  const ObjectRef page = add(Kind::Frame, {100, 100, 200, 200}, {Scale = 2, AnchorPoint = Vector2{0, 0}});
  const ObjectRef box = edit("hello", {80, 20});
  box->setParent(page.get());
  const double he = measure("he", {}, 20).x;
  tap({100 + 2 * he, 120});
  EXPECT_EQ(shown(), "he|llo");
  tap({100 + 2 * 79, 120});
  EXPECT_EQ(shown(), "hello|");
  engine.input().release();
  tap({100, 120});
  EXPECT_EQ(shown(), "|hello");
}

TEST_F(EditingTest, TheCaretOfALongTextStaysInSight) {
  const ObjectRef box = edit("a rather long text", {60, 20});
  EXPECT_NEAR(caretIn(box), 58, 0.01);
  key(Left);
  const double before = caretIn(box);
  EXPECT_LT(before, 58);  // it moves, not the text
  tap({before - measure("x", {}, 20).x, 10});
  EXPECT_EQ(shown(), "a rather long te|xt");
  key(Home);
  EXPECT_EQ(caretIn(box), 0);
  key(End);
  engine.input().release();
  EXPECT_EQ(engine.text().caretAt(*box, 0).min.x, 0);  // the beginning shows again
}

TEST_F(EditingTest, TheCaretBlinksFromItsLastMoveOn) {
  edit("text", {60, 20});
  const auto isShown = [&](double dt) {
    engine.step(dt);
    return engine.input().showsCaret();
  };
  EXPECT_TRUE(isShown(0.4));
  EXPECT_FALSE(isShown(0.2));
  key(Left);
  EXPECT_TRUE(isShown(0.4));
  EXPECT_FALSE(isShown(0.2));
  EXPECT_TRUE(isShown(0.4));
}

}  // namespace
