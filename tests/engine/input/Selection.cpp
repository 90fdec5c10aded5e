#include "engine/input/Selection.h"

#include "tests/engine/Stage.h"

namespace {

class SelectionTest : public Stage {
 protected:
  ObjectRef button(const std::string& name, Rect rect, const Attributes& attributes = {},
                   const ObjectRef& parent = {}) {
    return add(Kind::TextButton, rect,
               {Name = name, GainedSelection = [this, name] { log.push_back("+" + name); },
                LostSelection = [this, name] { log.push_back("-" + name); },
                Activated = [this, name] { log.push_back(name + "!"); }, attributes},
               parent);
  }
  void pad(KeyCode code, InputState state) {
    engine.input().queue({.kind = InputKind::GamepadButton, .state = state, .key = code, .gamepad = 1});
    engine.step(0);
  }
  std::string push(KeyCode code) {  // what is selected then
    pad(code, InputState::Begin);
    pad(code, InputState::End);
    return selected();
  }
  std::string selected() { return engine.selection().get() ? engine.selection().get()->get(Name) : "none"; }
};

TEST_F(SelectionTest, ASetInsideAHandlerHoldsAtOnceAndIsToldAfterwards) {
  const ObjectRef a = button("a", {0, 0, 10, 10});
  const ObjectRef b = button("b", {0, 0, 10, 10}, {Visible = false, Selectable = false});
  const ObjectRef c = button("c", {0, 0, 10, 10});
  const Connection changed = engine.selection().changed.connect([&] { log.push_back("changed, now " + selected()); });
  const Connection jump = b->on(GainedSelection, [&] {
    engine.selection().set(c);
    log.push_back("set " + selected());
  });
  engine.selection().set(a);
  engine.selection().set(a);
  EXPECT_EQ(take(), (Log{"+a", "changed, now a"}));
  engine.selection().set(b);
  EXPECT_EQ(take(), (Log{"-a", "+b", "set c", "changed, now c", "-b", "+c", "changed, now c"}));
  c->destroy();
  EXPECT_EQ(take(), Log{"changed, now none"});

  engine.selection().set(a);
  a->setParent(nullptr);
  EXPECT_EQ(selected(), "a");  // it may join again within the frame
  engine.step(0);
  EXPECT_EQ(selected(), "none");
}

TEST_F(SelectionTest, MovesToTheNearestInThatDirection) {
  // a b  c      the row goes on before another row is nearer
  //  d   e
  button("a", {0, 0, 50, 50});
  button("b", {60, 0, 110, 50});
  button("c", {300, 10, 350, 60});
  button("d", {20, 70, 90, 120});
  button("e", {200, 70, 250, 120}, {BackgroundTransparency = 1.0});
  button("hidden", {130, 0, 140, 50}, {Visible = false});
  button("outside", {0, 700, 50, 750});
  struct Move {
    const char* from;
    KeyCode key;
    const char* to;
  };
  using enum KeyCode;
  for (const Move& move : {Move{"a", DPadRight, "b"}, Move{"b", DPadRight, "c"}, Move{"c", DPadRight, "c"},
                           Move{"c", DPadLeft, "b"}, Move{"a", DPadDown, "d"}, Move{"d", DPadRight, "e"},
                           Move{"d", DPadUp, "a"}, Move{"d", DPadDown, "d"}, Move{"e", DPadUp, "c"}}) {
    engine.selection().set(layer->find(move.from)->ref());
    EXPECT_EQ(push(move.key), move.to) << "from " << move.from;
  }
  engine.selection().set({});
  EXPECT_EQ(push(DPadDown), "none");  // the engine picks nobody
}

TEST_F(SelectionTest, ARowOfHastyPressesIsNotForWhatTheFirstHasSelected) {
  const ObjectRef page = add(Kind::Frame, {0, 0, 200, 200});
  const ObjectRef a = button("a", {0, 0, 50, 50}, {}, page), b = button("b", {60, 0, 110, 50}, {}, page);
  const Connection led = a->on(Activated, [&] { engine.selection().set(b); });
  int begun = 0;
  const std::shared_ptr<void> area = engine.selection().add({.frame = page, .press = [&](const Input& input) {
                                                               begun += input.state == InputState::Begin ? 1 : 0;
                                                               return false;
                                                             }});
  engine.selection().set(a);
  take();
  const auto press = [this](double later) {
    engine.step(later);
    push(KeyCode::ButtonA);
    return take();
  };
  EXPECT_EQ(press(0), (Log{"a!", "-a", "+b"}));
  EXPECT_EQ(press(0.2), Log());
  EXPECT_EQ(press(0.2), Log());
  EXPECT_EQ(begun, 1);
  EXPECT_EQ(press(0.35), Log{"b!"});
  EXPECT_EQ(press(0), Log{"b!"});  // the same again
  pad(KeyCode::DPadLeft, InputState::Begin);
  take();
  EXPECT_EQ(press(0), (Log{"a!", "-a", "+b"}));  // somebody has gone there
  pad(KeyCode::DPadLeft, InputState::End);
  EXPECT_EQ(press(0.2), Log());  // to let go is no move

  engine.selection().set(a);
  pad(KeyCode::DPadUp, InputState::Begin);
  take();
  EXPECT_EQ(press(0.35), (Log{"a!", "-a", "+b"}));
  EXPECT_EQ(press(0.1), Log());  // a push that is held means nothing new
  engine.step(1);
  engine.selection().set(a);
  pad(KeyCode::ButtonA, InputState::Begin);
  engine.step(0.5);
  pad(KeyCode::ButtonA, InputState::End);
  take();
  EXPECT_EQ(press(0.1), Log());  // after a slow press, too

  engine.step(1);
  pad(KeyCode::ButtonA, InputState::Begin);
  pad(KeyCode::DPadLeft, InputState::Begin);
  pad(KeyCode::ButtonA, InputState::End);  // after the push
  take();
  EXPECT_EQ(press(0.1), (Log{"a!", "-a", "+b"}));
}

TEST_F(SelectionTest, LinksGroupsAndScrolledOnesGuideIt) {
  const ObjectRef a = button("a", {0, 0, 50, 50});
  const ObjectRef b = button("b", {60, 0, 110, 50});
  a->set(SelectRight = a, SelectDown = b);
  engine.selection().set(a);
  EXPECT_EQ(push(KeyCode::DPadRight), "a");
  EXPECT_EQ(push(KeyCode::DPadDown), "b");
  const ObjectRef around = add(Kind::Frame, {200, 0, 300, 50});
  b->set(SelectUp = around);
  EXPECT_EQ(push(KeyCode::DPadUp), "b");  // there is nothing inside yet
  button("inside", {20, 0, 70, 50}, {}, around);
  EXPECT_EQ(push(KeyCode::DPadUp), "inside");

  const ObjectRef menu = add(Kind::ScrollingFrame, {0, 100, 400, 200}, {CanvasSize = Length2(0, 0, 0, 900)});
  const ObjectRef first = button("first", {0, 0, 50, 50}, {}, menu);
  button("last", {0, 800, 50, 850}, {}, menu);
  engine.selection().set(first);
  EXPECT_EQ(push(KeyCode::DPadUp), "a");
  std::shared_ptr<void> area = engine.selection().add({.frame = menu});
  engine.selection().set(first);
  EXPECT_EQ(push(KeyCode::DPadUp), "first");
  EXPECT_EQ(push(KeyCode::DPadDown), "last");
  area = nullptr;
  EXPECT_EQ(push(KeyCode::DPadUp), "first");
}

TEST_F(SelectionTest, AHeldStickRepeatsItsMove) {
  for (int i = 0; i < 6; ++i) button(std::to_string(i), {0, i * 60.0, 50, i * 60.0 + 50});
  engine.selection().set(layer->find("0")->ref());
  const auto stick = [&](double y) {
    engine.input().queue(
        {.kind = InputKind::Thumbstick, .state = InputState::Change, .position = {0, y}, .key = KeyCode::Thumbstick1});
    engine.step(0);
  };
  stick(-0.4);
  EXPECT_EQ(selected(), "0");
  stick(-0.8);
  stick(-0.9);
  EXPECT_EQ(selected(), "1");
  engine.step(0.39);
  EXPECT_EQ(selected(), "1");
  engine.step(0.01);
  EXPECT_EQ(selected(), "2");
  engine.step(0.12);
  EXPECT_EQ(selected(), "3");
  stick(0);
  engine.step(1);
  EXPECT_EQ(selected(), "3");
}

TEST_F(SelectionTest, TheButtonActivatesWhatItWasPressedOn) {
  const ObjectRef a = button("a", {0, 0, 50, 50});
  const ObjectRef b = button("b", {60, 0, 110, 50});
  engine.selection().set(a);
  take();
  push(KeyCode::ButtonA);
  EXPECT_EQ(take(), Log{"a!"});
  pad(KeyCode::ButtonA, InputState::Begin);
  engine.selection().set(b);
  pad(KeyCode::ButtonA, InputState::End);
  EXPECT_EQ(take(), (Log{"-a", "+b"}));
}

}  // namespace
