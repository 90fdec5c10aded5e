#include "packages/gamepad/SelectionList.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;
using gamepad::Follow;
using gamepad::SelectionList;
using gamepad::SelectionListProps;

Child tile(int index) { return {std::to_string(index), TextButton({Size = WHOLE, Text = std::to_string(index)})}; }

class SelectionListTest : public testing::Test {
 protected:
  void show(SelectionListProps props, Vector2 size, Element below = nothing) {
    if (!props.item) props.item = tile;
    props.attributes = {Name = "List", Size = {size.x, size.y}};
    const Element section = make<gamepad::Section>(
        {.children = {{"List", make<SelectionList>(std::move(props))}, {"Below", std::move(below)}}});
    const Element screen = ScreenLayer({}, {{"Section", section}});
    tree ? tree->update(screen) : void(tree.emplace(screen, rig.engine().root().ref(), "Screen"));
    rig.step();
  }
  int selected() { return std::stoi(rig.engine().selection().get()->get(Text)); }
  int push(KeyCode key, int times = 1) {
    for (; times > 0; --times) {
      rig.pad(key);
      rig.step();
    }
    return selected();
  }
  double position() {  // at rest
    rig.advance(1.5);
    const Vector2 at = rig.find("List").get(CanvasPosition);
    return at.x + at.y;
  }
  Rect place(int index) {
    const ObjectRef text = rig.findText(std::to_string(index));
    const Vector2 corner = text->get(PositionOnScreen);
    return {corner, corner + text->get(SizeOnScreen)};
  }

  Rig rig{{.viewport = {1920, 1080}}};
  std::optional<Tree> tree;
};

TEST_F(SelectionListTest, KeepsTheMarginsAroundTheSelectedOne) {
  show({.count = 20, .cell = {440, 120}, .gap = {0, 20}, .across = 1, .margins = {140, 90}}, {440, 770});
  EXPECT_EQ(push(KeyCode::DPadDown, 4), 4);
  EXPECT_EQ(position(), 0);
  EXPECT_EQ(push(KeyCode::DPadDown), 5);
  EXPECT_EQ(position(), 140);
  EXPECT_EQ(push(KeyCode::DPadUp, 3), 2);
  EXPECT_EQ(position(), 140);
  EXPECT_EQ(push(KeyCode::DPadUp), 1);
  EXPECT_EQ(position(), 0);
}

TEST_F(SelectionListTest, ComesToRestAsItIsTold) {
  struct Case {
    Follow follow;
    int moves;
    double rest;
  };
  for (const Case& one : {Case{Follow::Middle, 3, 0}, Case{Follow::Middle, 4, 190}, Case{Follow::First, 2, 280},
                          Case{Follow::First, 19, 20 * 140 - 600}, Case{Follow::Lead, 19, 19 * 140},
                          Case{Follow::Ahead, 3, 4 * 140 + 70 - 600}}) {
    tree.reset();
    show({.count = 20, .cell = {400, 140}, .across = 1, .follow = one.follow}, {400, 600});
    EXPECT_EQ(push(KeyCode::DPadDown, one.moves), one.moves);
    EXPECT_DOUBLE_EQ(position(), one.rest) << static_cast<int>(one.follow) << " after " << one.moves;
  }
}

TEST_F(SelectionListTest, HoldsOnlyWhatIsInSight) {
  int asked = 0;
  SelectionListProps props{.count = 10000, .cell = {220, 220}, .gap = {25, 25}, .loadNext = [&] { ++asked; }};
  show(props, {1000, 800});
  const auto cells = [this] { return rig.find("List").children().size(); };
  EXPECT_LE(cells(), 24U);
  EXPECT_EQ(push(KeyCode::DPadDown, 300), 1200);
  EXPECT_EQ(push(KeyCode::DPadRight), 1201);
  EXPECT_LE(cells(), 48U);
  position();
  EXPECT_LE(cells(), 28U);
  EXPECT_EQ(asked, 0);
  props.start = 9990;  // another one takes the selection along
  show(props, {1000, 800});
  rig.step();
  EXPECT_EQ(selected(), 9990);
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(push(KeyCode::DPadDown, 5), 9998);  // the last row has four: below 9990 lies 9994
  props.count = 9000;                           // shorter than that: something near is selected
  show(props, {1000, 800});
  position();
  EXPECT_EQ(selected(), 8998);
}

TEST_F(SelectionListTest, MakesRoomForALargerOne) {
  int told = -1;
  show({.count = 30,
        .cell = {300, 300},
        .gap = {18, 0},
        .direction = Axis::X,
        .across = 1,
        .follow = Follow::Lead,
        .selectedCell = {450, 450},
        .onSelect = [&told](int index) { told = index; }},
       {1724, 450});
  EXPECT_EQ(push(KeyCode::DPadRight, 4), 4);
  EXPECT_EQ(told, 4);
  position();
  EXPECT_EQ(place(4), Rect(0, 0, 450, 450));
  EXPECT_EQ(place(5), Rect(468, 75, 768, 375));
  EXPECT_EQ(place(6), Rect(786, 75, 1086, 375));
}

TEST_F(SelectionListTest, HoldsWhoeverPushesOnAtItsEnds) {
  const SelectionListProps row = {.count = 3, .cell = {100, 100}, .gap = {10, 0}, .direction = Axis::X, .across = 1};
  show(row, {400, 100}, TextButton({Position = {500, 200}, Size = 100, Text = "100"}));
  EXPECT_EQ(push(KeyCode::DPadRight, 5), 2);
  EXPECT_EQ(push(KeyCode::DPadLeft, 5), 0);
  EXPECT_EQ(push(KeyCode::DPadDown), 100);
}

TEST_F(SelectionListTest, ItsSelectionBelongsToAnItem) {
  const auto showFrom = [&](int first) {
    show({.count = 40, .item = [first](int index) { return tile((first + index) % 40); }, .across = 1}, {100, 300});
  };
  showFrom(0);
  EXPECT_EQ(push(KeyCode::DPadDown, 20), 20);
  showFrom(20);  // it has gone to the top, out of sight
  EXPECT_EQ(selected(), 20);
  EXPECT_EQ(position(), 0);
  EXPECT_EQ(push(KeyCode::DPadDown), 21);
}

}  // namespace
