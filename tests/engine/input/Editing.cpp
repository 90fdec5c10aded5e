#include "engine/input/Editing.h"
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
  std::string shown() {  // with a bar where the caret stands, and a bracket at the selection's other end
    std::string text = engine.input().focusedBox()->get(Text);
    const auto [begin, end] = engine.input().editing().selection();
    const bool isForward = engine.input().editing().caret() == end;
    if (begin != end) text.insert(end, isForward ? "|" : "]");
    return text.insert(begin, begin == end || !isForward ? "|" : "[");
  }
  std::string after(KeyCode held, std::initializer_list<KeyCode> keys) {
    engine.input().queue({.kind = InputKind::Key, .state = InputState::Begin, .key = held});
    const std::string text = after(keys);
    engine.input().queue({.kind = InputKind::Key, .state = InputState::End, .key = held});
    engine.step(0);
    return text;
  }
  void drag(InputKind kind, Vector2 from, Vector2 to) {
    queue(kind, InputState::Begin, from);
    engine.step(0);
    queue(kind == InputKind::Mouse ? InputKind::PointerMove : kind, InputState::Change, to);
    queue(kind, InputState::End, to);
    engine.step(0);
  }
  std::string after(std::initializer_list<KeyCode> keys) {
    for (const KeyCode code : keys) key(code);
    return shown();
  }
  double caretIn(const ObjectRef& box) {
    engine.layouter().update();
    return engine.text().caretAt(*box, engine.input().editing().caret()).min.x;
  }
};

TEST_F(EditingTest, WhatWasTypedCanBeTakenBackAndDoneAgain) {
  edit("", {300, 20});
  for (const char* typed : {"s", "e", "a", " ", "d", "o", "g"}) engine.input().editing().type(typed);
  after(Control, {A});
  engine.input().editing().type("fog");
  EXPECT_EQ(after(Control, {Z}), "sea dog|");
  EXPECT_EQ(after(Control, {Z}), "sea |");
  EXPECT_EQ(after(Control, {Z, Z, Z}), "|");
  EXPECT_EQ(after(Control, {Y, Y, Y}), "sea dog|");
  engine.input().focusedBox()->set(Text = "written by code");
  EXPECT_EQ(after(Control, {Z}), "written by code|");
}

TEST_F(EditingTest, ALetterThatIsRefusedLeavesTheCaretWhereItStood) {
  edit("1234", {300, 20}, {changed(Text) = [](Object& box) {
         if (box.get(Text).find(',') != std::string::npos) box.set(Text = "1234");
       }});
  after({Left, Left});
  engine.input().editing().type(",");
  EXPECT_EQ(shown(), "12|34");
  after(Shift, {Left});
  engine.input().editing().type(",");
  EXPECT_EQ(shown(), "1|2]34");
}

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

TEST_F(EditingTest, KeysSelectAndTypingReplaces) {
  edit("one two, three", {300, 20});
  EXPECT_EQ(after(Shift, {Left, Left}), "one two, thr|ee]");
  EXPECT_EQ(after({Left}), "one two, thr|ee");
  EXPECT_EQ(after(Control, {Left}), "one two, |three");
  EXPECT_EQ(after(Control, {Left, Right}), "one two|, three");
  EXPECT_EQ(after(Control, {Backspace}), "one |, three");
  EXPECT_EQ(after(Shift, {Home}), "|one ], three");
  engine.input().queueText("1");
  engine.step(0);
  EXPECT_EQ(shown(), "1|, three");
  EXPECT_EQ(after(Shift, {End, Delete}), "1|");
}

TEST_F(EditingTest, TheClipboardIsUsedWithTheKeysOfThePlatform) {
  edit("one two", {300, 20});
  EXPECT_EQ(after(Control, {A, C}), "[one two|");
  EXPECT_EQ(engine.host().clipboard.get(), "one two");
  EXPECT_EQ(after({Right}), "one two|");
  EXPECT_EQ(after(Control, {V, V}), "one twoone twoone two|");
  EXPECT_EQ(after(Control, {A, X}), "|");
  engine.host().device.kind = engine::Platform::Mac;
  EXPECT_EQ(after(Control, {V}), "|");
  EXPECT_EQ(after(Command, {V, Left}), "|one twoone twoone two");
  EXPECT_EQ(after(Alt, {Right, Right}), "one twoone| twoone two");

  engine.host().clipboard.set("kept");
  engine.input().focusedBox()->set(TextInputType = TextInput::Password);
  EXPECT_EQ(after(Command, {A, C, X}), "[one twoone twoone two|");
  EXPECT_EQ(engine.host().clipboard.get(), "kept");
}

TEST_F(EditingTest, AMouseSelects) {
  const ObjectRef box = edit("one two", {300, 20});
  engine.input().release();
  const double one = measure("one", {}, 20).x;
  drag(InputKind::Mouse, {0, 10}, {one, 10});
  EXPECT_EQ(shown(), "[one| two");
  drag(InputKind::Mouse, {one, 10}, {one, 10});
  EXPECT_EQ(shown(), "one| two");
  drag(InputKind::Mouse, {one + 1, 10}, {one + 4, 10});  // a second press takes the word, and a tremble leaves it
  EXPECT_EQ(shown(), "one[ |two");
  drag(InputKind::Mouse, {one, 10}, {one, 10});
  EXPECT_EQ(shown(), "[one two|");
  engine.step(1);
  drag(InputKind::Mouse, {one - 1, 10}, {one - 1, 10});
  drag(InputKind::Mouse, {one - 1, 10}, {one - 1, 10});  // on the word's last letter
  EXPECT_EQ(shown(), "[one| two");
  engine.step(1);
  drag(InputKind::Mouse, {one, 10}, {-50, 10});
  EXPECT_EQ(shown(), "|one] two");

  edit("你好世界", {measure("你好", {}, 20).x + 1, 40}, {TextWrap = true, ManyLines = true});
  engine.step(1);
  drag(InputKind::Mouse, {5, 30}, {5, 30});
  drag(InputKind::Mouse, {5, 30}, {5, 30});  // below another word
  EXPECT_EQ(shown(), "你好[世界|");
}

TEST_F(EditingTest, AFingerSelectsWordsAndAsksForTheMenu) {
  edit("one two", {300, 20});
  int menus = 0;
  const Connection menu = engine.input().menuWanted.connect([&](Vector2) { ++menus; });
  const Vector2 two = {measure("one t", {}, 20).x, 10};
  tap(two);
  EXPECT_EQ(std::pair(shown(), menus), std::pair(std::string("one t|wo"), 0));
  tap(two);
  EXPECT_EQ(std::pair(shown(), menus), std::pair(std::string("one [two|"), 1));
  engine.step(1);
  tap(two);  // on what is selected
  EXPECT_EQ(std::pair(shown(), menus), std::pair(std::string("one [two|"), 2));
  press({5, 10});
  engine.step(0);
  engine.step(0.5);
  EXPECT_EQ(shown(), "[one| two");
  move(two);  // the selection goes along
  release(two);
  engine.step(0);
  EXPECT_EQ(std::pair(shown(), menus), std::pair(std::string("[one t|wo"), 3));
}

TEST_F(EditingTest, WhatIsSelectedIsPaintedWhereItStands) {
  const ObjectRef box = edit("ab שלום\ncd", {300, 60}, {ManyLines = true});
  engine.layouter().update();
  const double turn = measure("ab ", {}, 20).x;
  const std::vector<Rect> places = engine.text().placesOf(*box, 1, box->get(Text).size() - 1);
  ASSERT_EQ(places.size(), 2u);  // one for each line
  EXPECT_NEAR(places[0].min.x, measure("a", {}, 20).x, 0.01);
  EXPECT_NEAR(places[0].max.x, measure("ab שלום", {}, 20).x, 0.01);
  EXPECT_EQ(places[1].min.y, 20);
  const std::vector<Rect> letter = engine.text().placesOf(*box, 3, 5);  // the first of them stands on the right
  ASSERT_EQ(letter.size(), 1u);
  EXPECT_GT(letter[0].min.x, turn + 10);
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
  EXPECT_EQ(after({End}), "ab שלום|");
  EXPECT_EQ(after({Home}), "|ab שלום");
}

TEST_F(EditingTest, WhatIsComposedBelongsToTheTextUntilSomethingTakesItsPlace) {
  const ObjectRef box = edit("xin ", {300, 20});
  const auto compose = [this](const char* text) {
    engine.input().queueComposing(text);
    engine.step(0);
    return shown();
  };
  EXPECT_EQ(compose("chao"), "xin chao|");
  EXPECT_EQ(compose("chào"), "xin chào|");
  engine.input().queueText("chào");
  engine.step(0);
  EXPECT_EQ(shown(), "xin chào|");
  EXPECT_EQ(compose(""), "xin chào|");
  EXPECT_EQ(after(Control, {Z}), "xin |");  // as one change

  compose("chào");
  tap({1, 10});
  EXPECT_EQ(compose(""), "|xin chào");  // it stays when the caret goes elsewhere
  compose("a");
  box->set(Text = "");  // sent
  EXPECT_EQ(compose("b"), "b|");
  EXPECT_EQ(compose(""), "|");

  engine.host().clipboard.set("!");
  engine.input().queueText("x");
  compose("in");
  EXPECT_EQ(after(Control, {V}), "xin!|");  // behind it
  compose("a");
  after(Control, {Backspace});
  EXPECT_EQ(after(Control, {Z}), "xin!a|");
  compose("b");
  compose("");  // nothing has come of it
  engine.input().queueText("?");
  engine.step(0);
  EXPECT_EQ(after(Control, {Z, Z}), "xin|");
  const Connection emptied = box->on(changed(Text), [&] { box->set(Text = ""); });
  EXPECT_EQ(compose("b"), "|");
  EXPECT_EQ(compose("c"), "|");
}

TEST_F(EditingTest, ABoxMayRefuseWhatIsComposed) {
  const ObjectRef box = edit("", {300, 20});
  const Connection refusing = box->on(changed(Text), [&] {
    if (box->get(Text) == "12a") box->set(Text = "12");
  });
  for (const char* composed : {"1", "12", "12a", "12"}) {
    engine.input().queueComposing(composed);
    engine.step(0);
  }
  EXPECT_EQ(shown(), "12|");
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

TEST_F(EditingTest, APressBesideALongTextTakesWhatIsSeenThere) {
  const double seen = measure("long text", {}, 20).x;
  edit("a rather long text", {40 + seen + 2, 20}, {PaddingLeft = 40});
  tap({5, 10});
  EXPECT_EQ(shown(), "a rather |long text");
  tap({5, 10});
  EXPECT_EQ(shown(), "a rather [long| text");
  engine.step(1);
  drag(InputKind::Mouse, {5, 10}, {6, 10});  // a tremble
  EXPECT_EQ(shown(), "a rather |long text");

  for (const InputKind kind : {InputKind::Mouse, InputKind::Touch}) {  // what is taken while nobody edits it
    engine.input().release();
    engine.step(1);
    queue(kind, InputState::Begin, {42, 10});
    engine.step(0);
    engine.step(0.6);
    const Vector2 beyond = {300, 10};
    queue(kind == InputKind::Mouse ? InputKind::PointerMove : kind, InputState::Change, beyond);
    queue(kind, InputState::End, beyond);
    engine.step(0);
    EXPECT_EQ(shown(), "[a rather long text|");
  }
}

TEST_F(EditingTest, TheCaretBlinksFromItsLastMoveOn) {
  edit("text", {60, 20});
  const auto isShown = [&](double dt) {
    engine.step(dt);
    return engine.input().editing().showsCaret();
  };
  EXPECT_TRUE(isShown(0.4));
  EXPECT_FALSE(isShown(0.2));
  key(Left);
  EXPECT_TRUE(isShown(0.4));
  EXPECT_FALSE(isShown(0.2));
  EXPECT_TRUE(isShown(0.4));
}

}  // namespace
