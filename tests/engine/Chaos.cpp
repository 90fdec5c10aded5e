#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Reach.h"
#include "engine/motion/Tween.h"
#include "engine/painting/Painter.h"

namespace {

constexpr unsigned SEEDS = 20;  // far more after changes to the layout, the tree or the input

// Does to an engine what no program would, its handlers included; the sanitizers look on.
class Chaos {
 public:
  explicit Chaos(unsigned seed) : _random(seed) {
    _objects.push_back(create(Kind::ScreenLayer));
    _objects.back()->setParent(&engine::current().root());
  }

  void run(int frames) {
    for (int frame = 0; frame < frames && !testing::Test::HasFailure(); ++frame) {
      for (int i = 0; i < 6; ++i) change();
      for (int i = 0; i < 3; ++i) touch();
      _rig.step(pick({0.0, 0.016, 0.2}));
      check();
    }
  }

 private:
  int upTo(int count) { return static_cast<int>(_random() % static_cast<unsigned>(count)); }
  double length() { return pick({-20.0, 0.0, 1.0 / 3, 5.0, 40.0, 120.0, 1000.0}); }
  template <class T>
  T pick(std::initializer_list<T> values) {
    return values.begin()[upTo(static_cast<int>(values.size()))];
  }
  Vector2 point() { return {upTo(320) - 10.0, upTo(320) - 10.0}; }
  Length2 place() { return {pick({0.0, 0.0, 0.5, 1.0, -1.0}), length(), pick({0.0, 0.0, 0.5, 1.0}), length()}; }
  ObjectRef any() { return _objects[static_cast<std::size_t>(upTo(static_cast<int>(_objects.size())))]; }
  std::string text() {
    return pick<std::string>(
        {"", "a", "Some words to wrap here", "\xFF\xC3", "👩‍👩‍👧 ok 🇩🇪", "two\nlines\n", "สวัสดี"});
  }

  Setting setting() {
    switch (upTo(26)) {
      case 0: return Size = place();
      case 1: return Position = place();
      case 2: return AnchorPoint = Vector2{0.5, 1};
      case 3: return Visible = upTo(4) > 0;
      case 4: return Layout = pick({Arrange::None, Arrange::List, Arrange::Grid, Arrange::Table});
      case 5: return FitContent = pick({Axis::None, Axis::X, Axis::Y, Axis::XY});
      case 6: return FitCanvas = pick({Axis::None, Axis::X, Axis::Y, Axis::XY});
      case 7: return CanvasSize = place();
      case 8: return CanvasPosition = Vector2{length(), length()};
      case 9: return Scale = pick({0.0, 0.5, 1.0, 2.0});
      case 10: return Rotation = pick({0.0, 0.0, 30.0, 90.0});
      case 11: return ClipsDescendants = upTo(2) > 0;
      case 12: return Text = text();
      case 13: return TextWrap = upTo(2) > 0;
      case 14: return TextEllipsis = upTo(2) > 0;
      case 15: return FitText = upTo(3) == 0;
      case 16: return TextSize = length();
      case 17: return AspectRatio = pick({0.0, 1.0, 0.3});
      case 18: return PaddingLeft = Length{pick({0.0, 0.5}), length()};
      case 19: return Gap = Length{0, length()};
      case 20: return MaxSize = Vector2{200, 200};
      case 21: return ManyLines = upTo(2) > 0;
      case 22: return Active = upTo(2) > 0;
      case 23: return Highlight = any();
      case 24: return SizeFrom = pick({Side::Both, Side::Width, Side::Height});
      default: return ZIndex = upTo(3);
    }
  }

  void make() {
    if (_objects.size() > 80) return;
    const auto kind = static_cast<Kind>(upTo(static_cast<int>(Kind::Count)));
    const ObjectRef made =
        create(kind, {Text = text(), Size = Length2(0, length(), 0, length()), ClearTextOnFocus = false});
    const auto listen = [&](auto event) {
      if (upTo(5) == 0) made->keep(made->on(event, [this] { react(); }));
    };
    listen(Activated), listen(InputStart), listen(InputEnd), listen(PointerEntered), listen(GainedFocus);
    listen(LostFocus), listen(Attached), listen(Detached), listen(ChildRemoved), listen(LostSelection);
    listen(changed(SizeOnScreen)), listen(changed(PositionOnScreen)), listen(changed(CanvasPosition));
    listen(changed(Text));
    _objects.push_back(made);
    join(made, any());
  }

  static void join(const ObjectRef& child, const ObjectRef& parent) {
    if (child && parent && child != parent && !parent->isInside(*child)) child->setParent(parent.get());
  }

  void react() {
    if (++_depth < 4 && upTo(3) == 0) change();
    --_depth;
  }

  void change() {
    const ObjectRef object = any();
    if (!object) {
      std::erase_if(_objects, [](const ObjectRef& known) { return !known; });
      return make();
    }
    switch (upTo(12)) {
      case 0:
      case 1:
      case 2: return make();
      case 3: return join(object, any());
      case 4:
        if (upTo(4) == 0) object->destroy();
        return;
      case 5: object->setParent(upTo(3) == 0 ? nullptr : &engine::current().root()); return;
      case 6:
        if (object->kind() == Kind::TextBox) engine::current().input().focus(*object);
        return;
      case 7: return engine::current().selection().set(object);
      case 8: tween(object, {setting(), setting()}, 0.1, Easing::Linear, {.done = [this](bool) { react(); }}); return;
      default: {
        const Setting made = setting();
        object->write(made.id, made.value);
      }
    }
  }

  void touch() {
    switch (upTo(9)) {
      case 0: _contacts.push_back(_rig.press(point())); break;
      case 1:
      case 2:
        if (!_contacts.empty()) _rig.move(_contacts.back(), point());
        break;
      case 3:
        if (!_contacts.empty()) _rig.release(_contacts.back()), _contacts.pop_back();
        break;
      case 4: _rig.click(point()); break;
      case 5: _rig.wheel(point(), {0, pick({-1.0, 2.0})}); break;
      case 6: _rig.type(text()); break;
      case 7:
        _rig.key(pick({KeyCode::Left, KeyCode::Up, KeyCode::Down, KeyCode::Home, KeyCode::End, KeyCode::Backspace,
                       KeyCode::Delete, KeyCode::Return}));
        break;
      default: _rig.pad(pick({KeyCode::DPadDown, KeyCode::DPadLeft, KeyCode::ButtonA})); break;
    }
  }

  void check() {
    for (const ObjectRef& object : _objects) {
      if (!object) continue;
      const Object* const parent = object->parent();
      ASSERT_EQ(object->isLive(), parent && parent->isLive()) << object->path();
      const Vector2 size = object->get(SizeOnScreen);
      ASSERT_TRUE(size.x >= 0 && size.y >= 0 && std::isfinite(size.x + size.y)) << object->path();
    }
    const ObjectRef focused = engine::current().input().focusedBox();
    ASSERT_TRUE(!focused || focused->isLive());
    const ObjectRef selected = engine::current().selection().get();
    ASSERT_TRUE(!selected || selected->isLive());
    ASSERT_EQ(_rig.scriptErrors(), std::vector<std::string>());
    checkLayout();
    checkDrawing();
  }

  // Whatever changed step by step stands where a layout from scratch puts it.
  void checkLayout() {
    struct Placed {
      Object* object;
      Placement size;
      Vector2 position;
    };
    std::vector<Placed> placed;
    engine::current().root().layout.isDirty = true;
    for (const ObjectRef& object : _objects) {
      if (!object || !object->isLive()) continue;
      placed.push_back({object.get(), object->placement, engine::positionOf(*object)});
      object->layout.measuredCount = 0;
      object->layout.isStale = object->layout.mustArrange = object->layout.isDirty = true;
    }
    engine::current().layouter().update();
    const auto isNear = [](Vector2 a, Vector2 b) { return std::hypot(a.x - b.x, a.y - b.y) < 1e-6; };
    for (const auto& [object, before, position] : placed) {
      const Placement& now = object->placement;
      ASSERT_TRUE(isNear(engine::positionOf(*object), position) && isNear(now.size, before.size)) << object->path();
      ASSERT_TRUE(isNear(now.contentSize, before.contentSize) && isNear(now.canvas, before.canvas)) << object->path();
      ASSERT_EQ(now.mirroredX, before.mirroredX) << object->path();
    }
  }

  // What the painter skips would not be seen.
  void checkDrawing() {
    engine::Painter& painter = engine::current().painter();
    const engine::Bitmap before = painter.screen();
    for (const ObjectRef& object : _objects) {
      if (!object || !object->isLive()) continue;
      object->layout.reach = Rect(-1e9, -1e9, 1e9, 1e9);
      object->layout.isReachKnown = true;
      object->layout.drawingOrder.reset();
    }
    painter.invalidate();
    ASSERT_TRUE(painter.screen().pixels == before.pixels);
    for (const ObjectRef& object : _objects) {
      if (object) engine::reachChanged(*object);
    }
  }

  std::mt19937 _random;
  std::vector<ObjectRef> _objects;
  std::vector<int> _contacts;
  int _depth = 0;
  Rig _rig{{.viewport = {300, 300}, .draws = true}};  // goes first: its handlers use the rest
};

TEST(ChaosTest, NothingBreaksWhateverProgramsAndHandsDo) {
  for (unsigned seed = 0; seed < SEEDS && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    Chaos(seed).run(100);
  }
}

}  // namespace
