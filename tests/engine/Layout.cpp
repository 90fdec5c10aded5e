/*
 * Checks box placement against a table of small object trees, each with its expected positions and
 * sizes as one line of text. PlacesBoxes builds each tree inside a layer on a 400 x 600 screen and
 * compares what describe prints. It then resizes and detaches the box, puts both back and compares
 * again, so results kept from the detour would show. Numbers are absolute, in the order x, y,
 * width, height.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Layouter.h"
#include "engine/Object.h"

namespace {

// "name x,y width x height" of every named box below an object, parents first.
void describe(const Object& object, std::ostringstream& out) {
  // A box that still has its kind's default name is left out, but its children are visited all the
  // same.
  if (isBox(object.kind()) && object.get(Name) != toText(object.kind())) {
    const Vector2 at = object.get(AbsolutePosition);
    const Vector2 size = object.get(AbsoluteSize);
    out << (out.tellp() > 0 ? " | " : "") << object.get(Name) << " " << at.x << "," << at.y << " " << size.x << "x" << size.y;
  }
  for (const Object* const child : object.children()) describe(*child, out);
}

std::string describe(const Object& object) {
  std::ostringstream out;
  describe(object, out);
  return out.str();
}

ObjectRef frame(const std::string& name, const Attributes& attributes, const std::vector<ObjectRef>& children = {}) {
  // The given attributes come after the name, and a later value wins, so a caller can override
  // what the helper sets.
  return create(Kind::Frame, {Name = name, attributes}, children);
}
ObjectRef sized(const std::string& name, double width, double height, const Attributes& more = {}) {
  return frame(name, {Size = UDim2(0, width, 0, height), more});
}

class LayoutTest : public testing::Test {
 protected:
  LayoutTest() { engine.host().screen.viewport.set({400, 600}); }

  ObjectRef layer(const std::vector<ObjectRef>& children, const Attributes& attributes = {}) {
    const ObjectRef made = create(Kind::ScreenLayer, attributes, children);
    made->setParent(&engine.root());
    return made;
  }

  Engine engine;
};

struct Case {
  const char* name;
  // A function, because the table is built before a test has made the engine in which its objects
  // are created.
  std::function<ObjectRef()> box;
  const char* expected;
};

const std::vector<Case> CASES = {
    {"FractionsCountFromTheInnerArea",
     [] {
       // a is 400 - 100 by 600 / 2. Padding of 30 and 20 leaves 270 x 280 inside, so b is 135 + 10
       // = 145 wide. Its right edge is anchored at 270, which gives x = 30 + 270 - 145 = 155.
       return frame("a", {Size = UDim2(1, -100, 0.5, 0), PaddingLeft = Length{0.1, 0}, PaddingTop = Length{0, 20}},
                    {frame("b", {Size = UDim2(0.5, 10, 1, 0), Position = UDim2(1, 0, 0, 5), AnchorPoint = Vector2{1, 0}})});
     },
     "a 0,0 300x300 | b 155,25 145x280"},
    {"AspectRatioThenLimits",
     [] {
       // The ratio shrinks one side to fit the 400 x 600 offered. Limits come afterwards and do
       // not restore it: cut goes from 400x200 to 100x200. Where the limits contradict each other
       // the minimum wins, so grown is 30 wide.
       return frame("a", {Size = UDim2(1, 0, 1, 0)},
                    {frame("wide", {Size = UDim2(1, 0, 1, 0), AspectRatio = 2.0}),
                     frame("tall", {Size = UDim2(1, 0, 1, 0), AspectRatio = 0.5}),
                     frame("cut", {Size = UDim2(1, 0, 1, 0), AspectRatio = 2.0, MaxSize = Vector2{100, 1000}}),
                     frame("grown", {MinSize = Vector2{30, 40}, MaxSize = Vector2{20, 50}})});
     },
     "a 0,0 400x600 | wide 0,0 400x200 | tall 0,0 300x600 | cut 0,0 100x200 | grown 0,0 30x40"},
    {"SizeFromOneSide",
     [] {
       // Both fractions count from the one side named: w takes 150 and 150 + 1 from the width 300,
       // h takes 50 and 50 + 1 from the height 100.
       return frame("a", {Size = UDim2(0, 300, 0, 100)}, {frame("w", {Size = UDim2(0.5, 0, 0.5, 1), SizeFrom = Side::Width}),
                                                          frame("h", {Size = UDim2(0.5, 0, 0.5, 1), SizeFrom = Side::Height})});
     },
     "a 0,0 300x100 | w 0,0 150x151 | h 0,0 50x51"},
    {"NegativeSizesMirrorPicturesOnly",
     [] {
       // A picture keeps the absolute width of 50, while a frame's negative width becomes 0.
       const Attributes negative = {Size = UDim2(0, -50, 0, 20)};
       return frame("a", {}, {create(Kind::ImageLabel, {Name = "picture", negative}), frame("frame", negative)});
     },
     "a 0,0 0x0 | picture 0,0 50x20 | frame 0,0 0x20"},
    {"ListByOrderThenInsertion",
     [] {
       // Equal orders keep insertion order, so first and second precede third: 20 + 5 = 25, then
       // 25 + 40 + 5 = 70. An invisible box takes no place and no gap, a transparent one does, and
       // the list ignores Position.
       return frame("a", {Size = UDim2(1, 0, 1, 0), Layout = Arrange::List, Gap = Length{0, 5}},
                    {sized("third", 10, 10, {LayoutOrder = 2}), sized("first", 10, 20), sized("hidden", 10, 30, {Visible = false}),
                     sized("second", 10, 40, {BackgroundTransparency = 1.0, Position = UDim2(0, 99, 0, 99)})});
     },
     "a 0,0 400x600 | third 0,70 10x10 | first 0,0 10x20 | hidden 0,0 10x30 | second 0,25 10x40"},
    {"ListAlignsAlsoWhatIsLarger",
     [] {
       // The row needs 100 - 10 + 50 = 140 of 100, so centring starts it at -20, and c follows at
       // -20 + 100 - 10 = 70. Aligning b to the end gives 100 - 120 = -20.
       return frame("a", {Size = UDim2(0, 100, 0, 100), Layout = Arrange::List, FillDirection = Axis::X, Gap = Length{0, -10},
                          HorizontalAlignment = Align::Center, VerticalAlignment = Align::End},
                    {sized("b", 100, 120), sized("c", 50, 30)});
     },
     "a 0,0 100x100 | b -20,-20 100x120 | c 70,70 50x30"},
    {"GridFillsLinesAndAlignsEach",
     [] {
       // Two cells and a gap take 90 of 100, leaving 5 on either side. The last line holds one
       // cell and is centred by itself at (100 - 40) / 2 = 30. The children's own sizes do not
       // count.
       return frame("a", {Size = UDim2(0, 100, 0, 100), Layout = Arrange::Grid, HorizontalAlignment = Align::Center,
                          CellSize = UDim2(0, 40, 0, 30), CellGap = UDim2(0, 10, 0, 5)},
                    {sized("b", 1, 1), sized("c", 1, 1), sized("d", 1, 1)});
     },
     "a 0,0 100x100 | b 5,0 40x30 | c 55,0 40x30 | d 30,35 40x30"},
    {"ThreeThirdsFillALine",
     [] {
       // Three cells of a third add up to exactly the 90 available. Rounding must not push the
       // third one into the next column, where only e belongs.
       return frame("a", {Size = UDim2(0, 100, 0, 90), Layout = Arrange::Grid, FillDirection = Axis::Y,
                          CellSize = UDim2(0, 10, 1.0 / 3, 0)},
                    {sized("b", 1, 1), sized("c", 1, 1), sized("d", 1, 1), sized("e", 1, 1)});
     },
     "a 0,0 100x90 | b 0,0 10x30 | c 0,30 10x30 | d 0,60 10x30 | e 10,0 10x30"},
    {"GridWithAFixedNumberFitsItsContent",
     [] {
       // With two cells per line the grid needs no width to wrap at: 3 + 2 * 40 = 83 wide and two
       // lines of 30 high.
       return frame("a", {FitContent = Axis::XY, Layout = Arrange::Grid, CellsPerLine = 2, CellSize = UDim2(0, 40, 0, 30),
                          PaddingLeft = Length{0, 3}},
                    {sized("b", 1, 1), sized("c", 1, 1), sized("d", 1, 1)});
     },
     "a 0,0 83x60 | b 3,0 40x30 | c 43,0 40x30 | d 3,30 40x30"},
    {"TableSharesWhatIsLeft",
     [] {
       // Columns need 30 and 20, their widest cells, and the 50 left over is split evenly into 55
       // and 45. Rows do the same with their tallest cells, 30 and 20.
       return frame("a", {Size = UDim2(0, 100, 0, 100), Layout = Arrange::Table},
                    {frame("r1", {}, {sized("b", 10, 10), sized("c", 20, 30)}), frame("r2", {}, {sized("d", 30, 20)})});
     },
     "a 0,0 100x100 | r1 0,0 100x55 | b 0,0 55x55 | c 55,0 45x55 | r2 0,55 100x45 | d 0,55 55x45"},
    {"FitWithALayoutMeasuresFractionsAsNothing",
     [] {
       // While measuring, c counts only its fixed 10, so the content is 50 x 30 and padding makes
       // it 60 x 35. Then c takes its fractions of that content, 50 and 15 + 10, and may reach
       // past the end.
       return frame("a", {FitContent = Axis::XY, Layout = Arrange::List, PaddingLeft = Length{0, 10}, PaddingBottom = Length{0, 5}},
                    {sized("b", 50, 20), frame("c", {Size = UDim2(1, 0, 0.5, 10)})});
     },
     "a 0,0 60x35 | b 10,0 50x20 | c 10,20 50x25"},
    {"FitWithoutALayoutHoldsEveryFarEdge",
     [] {
       // The width must satisfy 10 + 0.5 * W + 20 <= W for b, hence 60. The height is b's far
       // edge, 5 + 10 = 15. A full-size child such as d fits any size and asks for nothing.
       return frame("a", {FitContent = Axis::XY},
                    {frame("b", {Size = UDim2(0.5, 20, 0, 10), Position = UDim2(0, 10, 0, 5)}),
                     frame("c", {Size = UDim2(0, 10, 0, 10), Position = UDim2(0.5, 0, 0.5, 0), AnchorPoint = Vector2{0.5, 0.5}}),
                     frame("d", {Size = UDim2(1, 0, 1, 0)})});
     },
     "a 0,0 60x15 | b 10,5 50x10 | c 25,2.5 10x10 | d 0,0 60x15"},
    {"WidthFitsBeforeHeight",
     [] {
       // The height of c comes from its width, which is known only once b has set the width to 80.
       // Then the height is 10 + 80 = 90.
       return frame("a", {FitContent = Axis::XY, Layout = Arrange::List},
                    {sized("b", 80, 10), frame("c", {Size = UDim2(1, 0, 1, 0), SizeFrom = Side::Width})});
     },
     "a 0,0 80x90 | b 0,0 80x10 | c 0,10 80x80"},
    {"NestedFits",
     [] {
       ObjectRef box = sized("x", 7, 9);
       // Each of the 40 levels adds 1 of padding above x, hence y = 40. Axes and layouts
       // alternate, so they meet in every combination. Measuring a child twice per level would
       // mean 2^40 measurements.
       for (int i = 0; i < 40; ++i) {
         box = create(Kind::Frame, {Size = UDim2(1, 0, 1, 0), FitContent = i % 3 == 0 ? Axis::XY : i % 3 == 1 ? Axis::Y : Axis::X,
                                    Layout = i % 2 ? Arrange::List : Arrange::None, PaddingTop = Length{0, 1}},
                      {box});
       }
       return box;
     },
     "x 0,40 7x9"},
    {"CanvasIsNeverSmallerThanItsWindow",
     [] {
       // The canvas is 2 * 100 + 50 = 250 high, and its width of 0 is raised to the window's 100.
       // b is half of 250 and anchored by its bottom edge at 250, so it starts at 125.
       return create(Kind::ScrollingFrame, {Name = "a", Size = UDim2(0, 100, 0, 100), CanvasSize = UDim2(0, 0, 2, 50)},
                     {frame("b", {Size = UDim2(1, 0, 0.5, 0), Position = UDim2(0, 0, 1, 0), AnchorPoint = Vector2{0, 1}})});
     },
     "a 0,0 100x100 | b 0,125 100x125"},
    {"AFittedCanvasCountsFromItsWindow",
     [] {
       // The height of b counts from the window less padding, 100 - 10 = 90, and not from the
       // canvas that grows with it. The content of 130 leaves no room for alignment, and scrolling
       // by 15 moves b from 10 to -5.
       return create(Kind::ScrollingFrame,
                     {Name = "a", Size = UDim2(0, 100, 0, 100), FitCanvas = Axis::Y, Layout = Arrange::List, PaddingTop = Length{0, 10},
                      VerticalAlignment = Align::End, CanvasPosition = Vector2{0, 15}},
                     {frame("b", {Size = UDim2(1, 0, 1, 0)}), sized("c", 10, 30)});
     },
     "a 0,0 100x100 | b 0,-5 100x90 | c 0,85 10x30"},
};

TEST_F(LayoutTest, PlacesBoxes) {
  for (const Case& test : CASES) {
    SCOPED_TRACE(test.name);
    const ObjectRef box = test.box();
    const ObjectRef screen = layer({box});
    EXPECT_EQ(describe(*box), test.expected);
    // Changes that lead back leave no trace.
    const UDim2 size = box->get(Size);
    // The layout is computed once with a wrong size and once without a parent, so the second
    // comparison holds only if both results are discarded.
    box->set(Size = UDim2(0, 33, 0, 44));
    engine.layouter().update();
    box->setParent(nullptr);
    describe(*box);
    box->set(Size = size);
    box->setParent(screen.get());
    EXPECT_EQ(describe(*box), test.expected);
  }
}

}  // namespace
