#include "engine/input/Input.h"
#include "engine/Host.h"

#include "engine/Rig.h"
#include "engine/input/Editing.h"
#include "engine/input/Selection.h"
#include "engine/motion/Scroll.h"
#include "tests/engine/Stage.h"

namespace {

std::string describe(const Input& input) {
  static constexpr std::array KINDS = {"touch", "mouse", "right", "pointer", "wheel", "key", "pad", "stick"};
  static constexpr std::array STATES = {"begin", "change", "end", "cancel"};
  return std::string(KINDS[static_cast<std::size_t>(input.kind)]) + " " + STATES[static_cast<std::size_t>(input.state)];
}

class InputTest : public Stage {
 protected:
  // What writes down everything that reaches it.
  Attributes ears(const std::string& name) {
    const auto note = [this, name](const char* event) {
      return [this, name, event](const Input& input) { log.push_back(name + event + describe(input)); };
    };
    return {
        Name = name,
        InputStart = note(" start "),
        InputMove = note(" move "),
        InputEnd = note(" end "),
        Activated = [this, name] { log.push_back(name + " activated"); },
        PointerEntered = [this, name] { log.push_back(name + " entered"); },
        PointerLeft = [this, name] { log.push_back(name + " left"); },
        Swiped = [this, name](Direction, int touches) { log.push_back(name + " swiped " + std::to_string(touches)); },
        GainedFocus = [this, name] { log.push_back(name + " focused"); },
        LostFocus =
            [this, name](bool isEnterPressed, const Input* input) {
              log.push_back(name + (isEnterPressed ? " entered by " : " left by ") +
                            (input ? describe(*input) : "code"));
            }};
  }
  void listenToAll() {
    const auto note = [this](const char* signal) {
      return [this, signal](const Input& input, bool isTaken) {
        log.push_back(std::string(signal) + " " + describe(input) + (isTaken ? " taken" : ""));
      };
    };
    connections.push_back(engine.input().began.connect(note("began")));
    connections.push_back(engine.input().changed.connect(note("changed")));
    connections.push_back(engine.input().ended.connect(note("ended")));
  }

  std::vector<Connection> connections;
};

struct PressCase {
  const char* name;
  std::function<void(InputTest&, const std::function<ObjectRef(const char*, Kind, Rect, Attributes, ObjectRef)>&)>
      build;
  std::vector<std::string> heard;  // a press at 50, 50
  bool isTaken;
};

class Press : public InputTest, public testing::WithParamInterface<PressCase> {};

TEST_P(Press, ReachesWhoeverListensDownToTheFirstThatTakesIt) {
  const PressCase& wanted = GetParam();
  Log heard;
  std::vector<Connection> listeners;
  wanted.build(*this,
               [&](const char* name, Kind kind, Rect rect, const Attributes& attributes, const ObjectRef& parent) {
                 const ObjectRef box = add(kind, rect, attributes, parent);
                 listeners.push_back(box->on(InputStart, [&heard, name] { heard.push_back(name); }));
                 return box;
               });
  bool isTaken = false;
  const Connection began = engine.input().began.connect([&](const Input&, bool taken) { isTaken = taken; });
  press({50, 50});
  engine.step(0);
  EXPECT_EQ(heard, wanted.heard);
  EXPECT_EQ(isTaken, wanted.isTaken);
}

constexpr Rect FULL{0, 0, 100, 100};

INSTANTIATE_TEST_SUITE_P(
    Input, Press,
    testing::Values(
        PressCase{"LabelsLetItThrough",
                  [](auto&, auto& add) {
                    add("behind", Kind::TextButton, FULL, {}, {});
                    const ObjectRef card = add("card", Kind::Frame, FULL, {}, {});
                    const ObjectRef button = add("button", Kind::TextButton, FULL, {}, card);
                    add("label", Kind::TextLabel, FULL, {}, button);
                  },
                  {"label", "button", "card"},
                  true},
        PressCase{"NobodyTakesIt", [](auto&, auto& add) { add("frame", Kind::Frame, FULL, {}, {}); }, {"frame"}, false},
        PressCase{"TheHigherZIndexIsInFront",
                  [](auto&, auto& add) {
                    add("raised", Kind::TextButton, FULL, {ZIndex = 2}, {});
                    add("later", Kind::TextButton, FULL, {}, {});
                  },
                  {"raised"},
                  true},
        PressCase{"HiddenAndCutOffOnesAreNotThere",
                  [](auto&, auto& add) {
                    add("button", Kind::TextButton, FULL, {}, {});
                    add("hidden", Kind::TextButton, FULL, {Visible = false}, {});
                    const ObjectRef narrow = add("narrow", Kind::Frame, {0, 0, 40, 100}, {ClipsDescendants = true}, {});
                    add("cut", Kind::TextButton, FULL, {}, narrow);
                    const ObjectRef open = add("open", Kind::Frame, {0, 0, 40, 100}, {}, {});
                    add("overhanging", Kind::Frame, FULL, {}, open);
                  },
                  {"overhanging", "button"},
                  true},
        PressCase{"AScrollingFrameStopsItEvenWhenItDoesNotTakeIt",
                  [](auto&, auto& add) {
                    add("behind", Kind::TextButton, FULL, {}, {});
                    add("list", Kind::ScrollingFrame, FULL, {Active = false}, {});
                  },
                  {"list"},
                  false},
        PressCase{"ScaledBoxesAreAsLargeAsTheyLook",
                  [](auto&, auto& add) {
                    add("grown", Kind::Frame, {20, 20, 40, 40}, {Scale = 2.0}, {});
                    add("moved", Kind::Frame, {30, 30, 40, 40}, {Scale = 2.0, AnchorPoint = Vector2{1, 1}}, {});
                    const ObjectRef small = add("small", Kind::Frame, FULL, {Scale = 0.5}, {});
                    add("inside", Kind::TextButton, {80, 80, 120, 120}, {}, small);
                    add("gone", Kind::TextButton, FULL, {Scale = 0.0}, {});
                  },
                  {"inside", "small"},
                  true}),
    [](const auto& info) { return std::string(info.param.name); });

TEST_F(InputTest, TheReleaseEndsThePressThenTheEditingThenActivates) {
  const ObjectRef box = add(Kind::TextBox, {0, 0, 100, 50}, ears("box"));
  const ObjectRef page = add(Kind::Frame, {0, 100, 400, 400}, ears("page"));
  const ObjectRef button = add(Kind::TextButton, {0, 0, 100, 50}, {ears("button"), ::Command = "Exit"}, page);
  const Connection commands =
      engine.input().command.connect([&](const std::string& name) { log.push_back("command " + name); });
  listenToAll();
  tap({10, 10});
  EXPECT_EQ(take(), (Log{"box start touch begin", "began touch begin taken", "box end touch end", "box focused",
                         "ended touch end taken"}));
  // A search that closes when it loses the focus does not take away what was tapped.
  const Connection closing = box->on(LostFocus, [&] { page->set(Visible = false); });
  tap({10, 110});
  EXPECT_EQ(take(), (Log{"button start touch begin", "page start touch begin", "began touch begin taken",
                         "button end touch end", "page end touch end", "box left by touch end", "button activated",
                         "command Exit", "ended touch end taken"}));
}

TEST_F(InputTest, ActivatesOnlyWhatWasPressedAndReleasedInPlace) {
  struct Case {
    const char* name;
    Vector2 from, to;
    int activations;
  };
  int activations = 0;
  const ObjectRef button = add(Kind::ImageButton, {0, 0, 100, 50}, {Activated = [&] { ++activations; }});
  add(Kind::ImageButton, {0, 50, 100, 100});
  for (const Case& test : {Case{"in place", {50, 25}, {50, 25}, 1}, Case{"10 px on", {50, 25}, {58, 31}, 1},
                           Case{"11 px on", {50, 25}, {61, 25}, 0}, Case{"onto the neighbour", {50, 48}, {50, 52}, 0},
                           Case{"from the neighbour", {50, 52}, {50, 48}, 0}}) {
    activations = 0;
    press(test.from);
    move(test.to);
    release(test.to);
    engine.step(0);
    EXPECT_EQ(activations, test.activations) << test.name;
  }
  for (const InputKind kind : {InputKind::Mouse, InputKind::RightMouse}) {
    activations = 0;
    queue(kind, InputState::Begin, {50, 25});
    queue(kind, InputState::End, {50, 25});
    engine.step(0);
    EXPECT_EQ(activations, kind == InputKind::Mouse ? 1 : 0);
  }
  for (const auto& [to, times] : {std::pair(Vector2{90, 25}, 1), {Vector2{90, 75}, 0}}) {  // a mouse may slide on it
    activations = 0;
    queue(InputKind::Mouse, InputState::Begin, {50, 25});
    queue(InputKind::Mouse, InputState::End, to);
    engine.step(0);
    EXPECT_EQ(activations, times);
  }
  activations = 0;
  press({50, 25});
  queue(InputKind::Touch, InputState::Cancel, {50, 25});
  engine.step(0);
  EXPECT_EQ(activations, 0);
}

TEST_F(InputTest, AHandlerMayDestroyItsOwnButton) {
  const ObjectRef button = add(Kind::TextButton, {0, 0, 100, 50}, {Activated = [&](Object& self, const Input&) {
                                 self.destroy();
                                 log.push_back("gone on");
                               }});
  tap({10, 10});
  tap({10, 10});
  EXPECT_EQ(log, Log{"gone on"});
}

TEST_F(InputTest, ASlowPressIsALongOneOnlyForWhoWaitsForIt) {
  const ObjectRef button = add(Kind::TextButton, {0, 0, 100, 50}, ears("button"));
  const auto hold = [&](Vector2 wobble) {
    press({10, 10});
    move(Vector2{10, 10} + wobble);
    for (int i = 0; i < 7; ++i) engine.step(0.1);
    release({10, 10});
    engine.step(0);
    std::erase_if(log, [](const std::string& line) { return line.find("touch") != std::string::npos; });
    return take();
  };
  EXPECT_EQ(hold({}), Log{"button activated"});
  const Connection listener = button->on(LongPressed, [&] { log.push_back("long"); });
  EXPECT_EQ(hold({5, 0}), Log{"long"});
  EXPECT_EQ(hold({20, 0}), Log{"button activated"});  // it has moved, and come back
}

TEST_F(InputTest, AScrollTakesTheTouchFromWhatIsInside) {
  const ObjectRef page = add(Kind::ScrollingFrame, {0, 0, 400, 600}, {ears("page"), CanvasSize = Length2(0, 0, 2, 0)});
  const ObjectRef row =
      add(Kind::ScrollingFrame, {0, 0, 400, 100}, {ears("row"), CanvasSize = Length2(2, 0, 0, 0)}, page);
  const ObjectRef card = add(Kind::TextButton, {0, 0, 100, 100}, ears("card"), row);
  listenToAll();

  press({50, 50});
  move({50, 41});
  engine.step(0);
  take();
  move({45, 20});
  engine.step(0);  // up: only the page can go there
  EXPECT_EQ(take(), (Log{"card end pointer cancel", "row end pointer cancel", "page move touch change",
                         "changed touch change taken"}));
  EXPECT_EQ(page->get(CanvasPosition), (Vector2{0, 20}));  // without the 10 px that decided it
  release({45, 20});
  engine.step(0);
  EXPECT_EQ(take(), (Log{"page end touch end", "ended touch end taken"}));

  page->set(CanvasPosition = Vector2{});
  press({50, 50});
  move({20, 45});
  engine.step(0);
  EXPECT_EQ(row->get(CanvasPosition), (Vector2{20, 0}));
  EXPECT_EQ(page->get(CanvasPosition), Vector2{});
}

TEST_F(InputTest, AQuickDragIsASwipe) {
  const ObjectRef box =
      add(Kind::Frame, {0, 0, 400, 600}, {Swiped = [&](Direction direction, int touches) {
            log.push_back(std::to_string(static_cast<int>(direction)) + " by " + std::to_string(touches));
          }});
  const auto drag = [&](Vector2 way, double seconds, int fingers) {
    for (int i = 0; i < fingers; ++i) press({200, 200}, i);
    engine.step(0);
    for (int i = 0; i < fingers; ++i) move(Vector2{200, 200} + way, i);
    engine.step(seconds);
    for (int i = 0; i < fingers; ++i) release(Vector2{200, 200} + way, i);
    engine.step(0);
    return take();
  };
  EXPECT_EQ(drag({0, -40}, 0.1, 1), Log{"0 by 1"});
  EXPECT_EQ(drag({5, 40}, 0.1, 1), Log{"1 by 1"});
  EXPECT_EQ(drag({-40, 5}, 0.1, 2), Log{"2 by 2"});
  EXPECT_EQ(drag({40, 5}, 0.1, 1), Log{"3 by 1"});
  EXPECT_EQ(drag({29, 0}, 0.01, 1), Log{});
  EXPECT_EQ(drag({40, 0}, 0.2, 1), Log{});
}

TEST_F(InputTest, WhatScrollsOrSelectsThatWayIsNoSwipe) {
  const ObjectRef page = add(Kind::Frame, {0, 0, 400, 600}, {Swiped = [this] { log.push_back("swiped"); }});
  add(Kind::ScrollingFrame, {0, 0, 400, 100}, {CanvasSize = Length2(0, 800, 0, 200)}, page);
  add(Kind::ScrollingFrame, {0, 100, 400, 200}, {CanvasSize = Length2(0, 400, 0, 200)}, page);
  add(Kind::TextBox, {0, 200, 400, 300}, {Text = "words"}, page);
  const auto drag = [this](double y) {
    press({10, y});
    engine.step(0);
    engine.step(0.6);  // long enough to select a word
    move({330, y + 20});
    engine.step(0.1);
    release({330, y + 20});
    engine.step(0);
    return take();
  };
  EXPECT_EQ(drag(50), Log{});
  EXPECT_EQ(drag(150), Log{"swiped"});
  EXPECT_EQ(drag(250), Log{});
  EXPECT_EQ(drag(350), Log{"swiped"});
}

TEST_F(InputTest, ThePointerHovers) {
  const ObjectRef left = add(Kind::TextButton, {0, 0, 50, 50}, ears("left"));
  const ObjectRef right = add(Kind::TextButton, {50, 0, 100, 50}, ears("right"));
  const auto point = [&](Vector2 at) {
    queue(InputKind::PointerMove, InputState::Change, at);
    engine.step(0);
    return take();
  };
  EXPECT_EQ(point({10, 10}), (Log{"left entered", "left start pointer begin"}));
  EXPECT_TRUE(engine.input().isTinted(*left));
  EXPECT_EQ(point({20, 10}), Log{"left move pointer change"});
  EXPECT_EQ(point({60, 10}), (Log{"left end pointer end", "left left", "right entered", "right start pointer begin"}));

  // A pressed mouse button is a contact of its own, which keeps its box wherever it goes.
  queue(InputKind::Mouse, InputState::Begin, {60, 10});
  EXPECT_EQ(point({10, 10}), (Log{"right start mouse begin", "right move mouse change", "right end pointer end",
                                  "right left", "left entered", "left start pointer begin"}));
  queue(InputKind::Mouse, InputState::End, {10, 10});
  engine.step(0);
  EXPECT_EQ(take(), Log{"right end mouse end"});

  left->set(Visible = false);  // what the click changed is noticed under a pointer that rests
  engine.step(0);
  EXPECT_EQ(take(), (Log{"left end pointer end", "left left"}));
}

TEST_F(InputTest, TheWheelTurnsTheInnermostFrameThatScrollsThatWay) {
  const ObjectRef page = add(Kind::ScrollingFrame, {0, 0, 400, 600}, {ears("page"), CanvasSize = Length2(0, 0, 2, 0)});
  const ObjectRef row = add(Kind::ScrollingFrame, {0, 0, 400, 100}, {CanvasSize = Length2(2, 0, 0, 0)}, page);
  const auto turn = [&](Vector2 notches) {
    engine.input().queue(
        {.kind = InputKind::Wheel, .state = InputState::Change, .position = {50, 50}, .delta = notches});
    engine.step(0);
  };
  turn({0, -2});
  EXPECT_EQ(take(), Log{"page move wheel change"});
  EXPECT_EQ(page->get(CanvasPosition), (Vector2{0, 120}));
  turn({0, 3});
  EXPECT_EQ(page->get(CanvasPosition), (Vector2{0, 0}));
  turn({-1, 0});
  EXPECT_EQ(row->get(CanvasPosition), (Vector2{60, 0}));

  page->set(CanvasSize = Length2());  // nothing goes up and down there
  turn({0, -1});
  EXPECT_EQ(row->get(CanvasPosition), (Vector2{120, 0}));
}

TEST_F(InputTest, TypingEditsTheFocusedBox) {
  const ObjectRef box = add(Kind::TextBox, {0, 0, 100, 50}, {Text = "old"});
  const ObjectRef other = add(Kind::TextBox, {0, 50, 100, 100}, {Text = "kept", ClearTextOnFocus = false});
  engine.input().queueText("nobody listens");
  engine.step(0);
  tap({10, 10});
  EXPECT_EQ(engine.input().focusedBox(), box);
  EXPECT_TRUE(box->get(IsFocused));
  EXPECT_EQ(box->get(Text), "");
  engine.input().queueText("a\nb");
  engine.step(0);
  EXPECT_EQ(box->get(Text), "ab");  // one line
  tap({90, 60});
  EXPECT_EQ(engine.input().focusedBox(), other);
  engine.input().queueText("!");
  engine.step(0);
  EXPECT_EQ(other->get(Text), "kept!");

  const Connection shout = other->on(changed(Text), [](Object& self) {
    if (self.get(Text).size() > 6) self.set(Text = "short");  // code may write while it is told
  });
  engine.input().queueText("??");
  engine.step(0);
  engine.input().queueText("er");
  engine.step(0);
  EXPECT_EQ(other->get(Text), "short");
  EXPECT_EQ(engine.input().editing().caret(), 5u);
  other->destroy();
  EXPECT_FALSE(engine.input().focusedBox());
}

struct EndingCase {
  const char* name;
  std::function<void(Engine&)> act;
  const char* oneLine;  // what ends the editing; "" for nothing
  const char* manual;   // with ManualFocusRelease
};

class Ending : public InputTest, public testing::WithParamInterface<EndingCase> {
 protected:
  Ending() { engine.host().device.kind = engine::Platform::IOS; }
};

TEST_F(InputTest, AtADeskABoxThatTookTheFocusByItselfLetsTheBackButtonThrough) {
  const ObjectRef box = add(Kind::TextBox, {0, 0, 100, 50}, {ears("box")});
  const Connection back = engine.input().back.connect([&] { log.push_back("back"); });
  engine.input().focus(*box);
  take();
  engine.input().queueBack();
  engine.step(0);
  EXPECT_EQ(take(), Log{"back"});
  engine.input().queueText("a");
  engine.input().queueBack();
  engine.step(0);
  EXPECT_FALSE(engine.input().focusedBox());
}

TEST_P(Ending, SaysWhatEndedTheEditing) {
  for (const bool isManual : {false, true}) {
    const ObjectRef box = add(Kind::TextBox, {0, 0, 100, 50}, {ears("box"), ManualFocusRelease = isManual});
    engine.input().focus(*box);
    engine.input().focus(*box);
    EXPECT_EQ(take(), Log{"box focused"});
    const Connection back = engine.input().back.connect([&] { log.push_back("back"); });
    GetParam().act(engine);
    engine.step(0);
    const std::string wanted = isManual ? GetParam().manual : GetParam().oneLine;
    EXPECT_EQ(take(), wanted.empty() ? Log{} : Log{wanted});
    EXPECT_EQ(engine.input().focusedBox() == box, wanted.empty());
    box->destroy();
    take();
  }
}

void queueTap(Engine& engine, Vector2 from, Vector2 to) {
  engine.input().queue({.state = InputState::Begin, .position = from});
  engine.input().queue({.state = InputState::End, .position = to});
}

INSTANTIATE_TEST_SUITE_P(Input, Ending,
                         testing::Values(EndingCase{"HardwareReturn",
                                                    [](Engine& engine) {
                                                      engine.input().queue({.kind = InputKind::Key,
                                                                            .state = InputState::Begin,
                                                                            .key = KeyCode::Return});
                                                    },
                                                    "box entered by key begin", ""},
                                         EndingCase{"ReturnOnScreen",
                                                    [](Engine& engine) { engine.input().queueReturnKey(); },
                                                    "box entered by key begin", ""},
                                         EndingCase{"ATapElsewhere",
                                                    [](Engine& engine) {
                                                      queueTap(engine, {300, 300}, {300, 300});
                                                    },
                                                    "box left by touch end", ""},
                                         EndingCase{"ADragElsewhere",
                                                    [](Engine& engine) {
                                                      queueTap(engine, {300, 300}, {300, 350});
                                                    },
                                                    "", ""},
                                         EndingCase{"BackButton", [](Engine& engine) { engine.input().queueBack(); },
                                                    "box left by code", "box left by code"},
                                         EndingCase{"Release", [](Engine& engine) { engine.input().release(); },
                                                    "box left by code", "box left by code"}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(InputTest, TheTwoReturnKeysStayApart) {
  const ObjectRef box =
      add(Kind::TextBox, {0, 0, 100, 50}, {ManyLines = true, ReturnPressed = [&] { log.push_back("on screen"); }});
  listenToAll();
  engine.input().focus(*box);
  key(KeyCode::Return);
  EXPECT_EQ(take(), (Log{"began key begin taken", "ended key end taken"}));
  engine.input().queueReturnKey();
  engine.step(0);
  EXPECT_EQ(take(), Log{"on screen"});
  EXPECT_EQ(box->get(Text), "\n\n");
  EXPECT_EQ(engine.input().focusedBox(), box);
}

TEST_F(InputTest, AHiddenTextBoxGivesUpTheFocus) {
  const ObjectRef page = add(Kind::Frame, {0, 0, 400, 400});
  const ObjectRef box = add(Kind::TextBox, {0, 0, 100, 50}, {ears("box"), ManualFocusRelease = true}, page);
  const auto hiding = [&](const ObjectRef& object, const Attributes& hidden, const Attributes& shown) {
    engine.input().focus(*box);
    engine.step(0);
    take();
    object->set(hidden);
    engine.step(0);
    engine.input().queueText("secret");
    engine.step(0);
    object->set(shown);
    return take();
  };
  EXPECT_EQ(hiding(box, {Visible = false}, {Visible = true}), Log{"box left by code"});
  EXPECT_EQ(hiding(page, {Visible = false}, {Visible = true}), Log{"box left by code"});
  EXPECT_EQ(hiding(layer, {Enabled = false}, {Enabled = true}), Log{"box left by code"});
  EXPECT_EQ(hiding(box, {Size = Length2(), TextTransparency = 1}, {}), Log{});  // it may be small, or cleverly covered
  EXPECT_EQ(box->get(Text), "secret");
}

TEST_F(InputTest, TheDevicesOwnLayerIsNoBusinessOfTheProgram) {
  const ObjectRef box = add(Kind::TextBox, {0, 0, 100, 50}, ears("box"));
  add(Kind::Frame, {0, 0, 400, 600}, ears("page"));
  const ObjectRef device = create(Kind::ScreenLayer, {DisplayOrder = 1000});
  device->setParent(&engine.root());
  engine.input().deviceLayer = device;
  add(Kind::TextButton, {0, 300, 400, 600}, {Activated = [&] { log.push_back("key"); }}, device);
  engine.input().focus(*box);
  take();
  listenToAll();
  tap({10, 310});
  EXPECT_EQ(take(), Log{"key"});
  EXPECT_EQ(engine.input().focusedBox(), box);
  tap({10, 210});
  EXPECT_EQ(take().size(), 5u);  // the page, the whole program, and the box
}

TEST_F(InputTest, KeysAreHeldUntilTheyEnd) {
  listenToAll();
  engine.input().queue({.kind = InputKind::Key, .state = InputState::Begin, .key = KeyCode::W});
  engine.step(0);
  EXPECT_TRUE(engine.input().held(KeyCode::W));
  EXPECT_EQ(engine.input().lastKind.get(), InputKind::Key);
  engine.input().queue({.kind = InputKind::Key, .state = InputState::End, .key = KeyCode::W});
  engine.step(0);
  EXPECT_FALSE(engine.input().held(KeyCode::W));
  EXPECT_EQ(take(), (Log{"began key begin", "ended key end"}));
}

TEST(Gamepads, AreThereWithTheirSticks) {
  Rig rig;
  engine::InputService& input = rig.engine().input();
  EXPECT_FALSE(input.connected(2));
  rig.stick(2, {0.5, -1}, 2);
  rig.step();
  EXPECT_TRUE(input.connected(2));
  EXPECT_EQ(input.stick(2, 2), (Vector2{0.5, -1}));
  EXPECT_EQ(input.stick(2, 1), Vector2());
  rig.set("input.gamepads", Json::List{1});
  rig.step();
  EXPECT_FALSE(input.connected(2));
  EXPECT_EQ(input.stick(2, 2), Vector2());
}

TEST_F(InputTest, ASecondTapInOneFrameReachesOnlyWhatItWasAimedAt) {
  const ObjectRef list = add(Kind::ScrollingFrame, {{0, 0}, {100, 100}}, {CanvasSize = {100, 1000}});
  add(Kind::ImageButton, {{0, 0}, {100, 1000}}, ears("below"), list);
  const ObjectRef above = add(Kind::ImageButton, {{0, 0}, {100, 100}}, {Name = "above"});
  int taps = 0, most = 2;
  const Connection counted = above->on(Activated, [&] { ++taps; });
  engine.onUpdate = [&] {  // as components do
    if (taps > most && above) above->destroy();
    return false;
  };
  const auto tapTwice = [&] {
    for (int i = 0; i < 2; ++i) {
      press({50, 50});
      release({50, 50});
    }
  };
  tapTwice();
  for (int i = 0; i < 3; ++i) engine.step(0);
  EXPECT_EQ(std::exchange(taps, 0), 2);

  most = 0;
  tapTwice();
  press({50, 50});
  for (int i = 0; i < 3; ++i) engine.step(0);
  EXPECT_EQ(taps, 1);
  move({50, 20});
  engine.step(0);
  EXPECT_EQ(list->get(CanvasPosition), (Vector2{0, 20}));
  release({50, 20});
  engine.step(0);
  EXPECT_EQ(log, Log());
  engine.step(1);
  tap({50, 50});
  EXPECT_EQ(std::ranges::count(log, "below activated"), 1);
}

TEST_F(InputTest, ARowOfQuickTapsIsNotForWhatTheFirstHasBrought) {
  add(Kind::ImageButton, {{0, 0}, {100, 100}}, ears("below"));
  const ObjectRef above = add(Kind::ImageButton, {{0, 0}, {100, 100}}, {Name = "above"});
  const Connection opened = above->on(Activated, [&] { above->destroy(); });
  const auto count = [this] { return std::ranges::count(log, "below activated"); };
  const auto tapSlowly = [this](Vector2 place) {
    press(place);
    engine.step(0);
    engine.step(0.3);
    release(place);
    engine.step(0);
  };
  tapSlowly({50, 50});
  for (const double later : {0.1, 0.3, 0.3}) {
    engine.step(later);
    tapSlowly({55, 45});
    EXPECT_EQ(count(), 0);
  }
  tap({5, 5});  // somewhere else
  EXPECT_EQ(count(), 1);
  tap({5, 5});  // the same again
  EXPECT_EQ(count(), 2);
  engine.step(0.5);
  tap({50, 50});
  EXPECT_EQ(count(), 3);
  add(Kind::ImageButton, {{100, 0}, {200, 100}}, ears("beside"));
  tap({95, 50});
  tap({105, 50});  // has been there all the time
  EXPECT_EQ(std::ranges::count(log, "beside activated"), 1);
  press({98, 50});
  release({104, 50});  // a thumb has slipped off
  tap({98, 50});
  EXPECT_EQ(count(), 5);

  engine.step(1);
  const ObjectRef figure = add(Kind::Frame, {{0, 0}, {100, 100}}, {Active = true});  // hears its taps by their ends
  const Connection closed = figure->on(InputEnd, [&](const Input&) { figure->destroy(); });
  tap({50, 50});
  tap({50, 50});
  EXPECT_EQ(count(), 5);
  engine.input().queue({.kind = InputKind::Wheel, .state = InputState::Change, .position = {50, 50}, .delta = {0, -1}});
  tap({50, 50});  // somebody has scrolled there
  EXPECT_EQ(count(), 6);

  const ObjectRef wide = add(Kind::ImageButton, {{0, 0}, {100, 100}});
  const Connection gone = wide->on(Activated, [&] { wide->destroy(); });
  for (const double from : {10, 70}) {  // a mouse slides on it, and clicks once more where it is then
    queue(InputKind::Mouse, InputState::Begin, {from, 50});
    queue(InputKind::Mouse, InputState::End, {70, 50});
    engine.step(0);
  }
  EXPECT_EQ(count(), 6);
}

TEST_F(InputTest, WhatComesOutBelowACoverMayBePressedAtOnceUnlessThatEndedTheTyping) {
  add(Kind::ImageButton, {{0, 0}, {100, 100}}, ears("below"));
  const ObjectRef box = add(Kind::TextBox, {{200, 0}, {300, 50}});
  for (const bool isTyping : {false, true}) {
    engine.step(1);
    const ObjectRef cover = add(Kind::Frame, {{0, 0}, {100, 100}}, {Active = true});
    if (isTyping) engine.input().focus(*box);
    tap({50, 50});
    cover->destroy();
    tap({50, 50});
    EXPECT_EQ(std::ranges::count(log, "below activated"), 1) << isTyping;
  }
}

}  // namespace
