#include <gtest/gtest.h>

#include <random>
#include <sstream>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Reach.h"
#include "engine/text/TextEngine.h"

namespace {

// "name x,y width x height" of every named box below an object, parents first; with `isFull` also what is in them.
void describe(const Object& object, std::ostringstream& out, bool isFull) {
  if (isBox(object.kind()) && object.get(Name) != toText(object.kind())) {
    const Vector2 at = object.get(PositionOnScreen);
    const Vector2 size = object.get(SizeOnScreen);
    out << (out.tellp() > 0 ? " | " : "") << object.get(Name) << " " << at.x << "," << at.y << " " << size.x << "x"
        << size.y;
    if (isFull) {
      const Vector2 content = object.get(ContentSize);
      const Vector2 canvas = object.get(CanvasExtent);
      out << " content " << content.x << "x" << content.y << " canvas " << canvas.x << "x" << canvas.y;
    }
  }
  for (const Object* const child : object.children()) describe(*child, out, isFull);
}

std::string describe(const Object& object, bool isFull = false) {
  std::ostringstream out;
  describe(object, out, isFull);
  return out.str();
}

ObjectRef frame(const std::string& name, const Attributes& attributes, const std::vector<ObjectRef>& children = {}) {
  return create(Kind::Frame, {Name = name, attributes}, children);
}
ObjectRef sized(const std::string& name, double width, double height, const Attributes& more = {}) {
  return frame(name, {Size = Length2(0, width, 0, height), more});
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
  std::function<ObjectRef()> box;
  const char* expected;
};

const std::vector<Case> CASES = {
    {"FractionsCountFromTheInnerArea",
     [] {
       return frame(
           "a", {Size = Length2(1, -100, 0.5, 0), PaddingLeft = Length{0.1, 0}, PaddingTop = Length{0, 20}},
           {frame("b", {Size = Length2(0.5, 10, 1, 0), Position = Length2(1, 0, 0, 5), AnchorPoint = Vector2{1, 0}})});
     },
     "a 0,0 300x300 | b 155,25 145x280"},
    {"AspectRatioThenLimits",
     [] {
       return frame("a", {Size = Length2(1, 0, 1, 0)},
                    {frame("wide", {Size = Length2(1, 0, 1, 0), AspectRatio = 2.0}),
                     frame("tall", {Size = Length2(1, 0, 1, 0), AspectRatio = 0.5}),
                     frame("cut", {Size = Length2(1, 0, 1, 0), AspectRatio = 2.0, MaxSize = Vector2{100, 1000}}),
                     frame("grown", {MinSize = Vector2{30, 40}, MaxSize = Vector2{20, 50}})});
     },
     "a 0,0 400x600 | wide 0,0 400x200 | tall 0,0 300x600 | cut 0,0 100x200 | grown 0,0 30x40"},
    {"SizeFromOneSide",
     [] {
       return frame("a", {Size = Length2(0, 300, 0, 100)},
                    {frame("w", {Size = Length2(0.5, 0, 0.5, 1), SizeFrom = Side::Width}),
                     frame("h", {Size = Length2(0.5, 0, 0.5, 1), SizeFrom = Side::Height})});
     },
     "a 0,0 300x100 | w 0,0 150x151 | h 0,0 50x51"},
    {"NegativeSizesMirrorPicturesOnly",
     [] {
       const Attributes negative = {Size = Length2(0, -50, 0, 20)};
       return frame("a", {}, {create(Kind::ImageLabel, {Name = "picture", negative}), frame("frame", negative)});
     },
     "a 0,0 0x0 | picture 0,0 50x20 | frame 0,0 0x20"},
    {"ListByOrderThenInsertion",
     [] {
       return frame("a", {Size = Length2(1, 0, 1, 0), Layout = Arrange::List, Gap = Length{0, 5}},
                    {sized("third", 10, 10, {LayoutOrder = 2}), sized("first", 10, 20),
                     sized("hidden", 10, 30, {Visible = false}),
                     sized("second", 10, 40, {BackgroundTransparency = 1.0, Position = Length2(0, 99, 0, 99)})});
     },
     "a 0,0 400x600 | third 0,70 10x10 | first 0,0 10x20 | hidden 0,0 10x30 | second 0,25 10x40"},
    {"ListAlignsAlsoWhatIsLarger",
     [] {
       return frame("a",
                    {Size = Length2(0, 100, 0, 100), Layout = Arrange::List, FillDirection = Axis::X,
                     Gap = Length{0, -10}, HorizontalAlignment = Align::Center, VerticalAlignment = Align::End},
                    {sized("b", 100, 120), sized("c", 50, 30)});
     },
     "a 0,0 100x100 | b -20,-20 100x120 | c 70,70 50x30"},
    {"GridFillsLinesAndAlignsEach",
     [] {
       return frame("a",
                    {Size = Length2(0, 100, 0, 100), Layout = Arrange::Grid, HorizontalAlignment = Align::Center,
                     CellSize = Length2(0, 40, 0, 30), CellGap = Length2(0, 10, 0, 5)},
                    {sized("b", 1, 1), sized("c", 1, 1), sized("d", 1, 1)});
     },
     "a 0,0 100x100 | b 5,0 40x30 | c 55,0 40x30 | d 30,35 40x30"},
    {"ThreeThirdsFillALine",
     [] {
       return frame("a",
                    {Size = Length2(0, 100, 0, 90), Layout = Arrange::Grid, FillDirection = Axis::Y,
                     CellSize = Length2(0, 10, 1.0 / 3, 0)},
                    {sized("b", 1, 1), sized("c", 1, 1), sized("d", 1, 1), sized("e", 1, 1)});
     },
     "a 0,0 100x90 | b 0,0 10x30 | c 0,30 10x30 | d 0,60 10x30 | e 10,0 10x30"},
    {"GridWithAFixedNumberFitsItsContent",
     [] {
       return frame("a",
                    {FitContent = Axis::XY, Layout = Arrange::Grid, CellsPerLine = 2, CellSize = Length2(0, 40, 0, 30),
                     PaddingLeft = Length{0, 3}},
                    {sized("b", 1, 1), sized("c", 1, 1), sized("d", 1, 1)});
     },
     "a 0,0 83x60 | b 3,0 40x30 | c 43,0 40x30 | d 3,30 40x30"},
    {"TableSharesWhatIsLeft",
     [] {
       return frame("a", {Size = Length2(0, 100, 0, 100), Layout = Arrange::Table},
                    {frame("r1", {}, {sized("b", 10, 10), sized("c", 20, 30)}), frame("r2", {}, {sized("d", 30, 20)})});
     },
     "a 0,0 100x100 | r1 0,0 100x55 | b 0,0 55x55 | c 55,0 45x55 | r2 0,55 100x45 | d 0,55 55x45"},
    {"FitWithALayoutMeasuresFractionsAsNothing",
     [] {
       return frame(
           "a",
           {FitContent = Axis::XY, Layout = Arrange::List, PaddingLeft = Length{0, 10}, PaddingBottom = Length{0, 5}},
           {sized("b", 50, 20), frame("c", {Size = Length2(1, 0, 0.5, 10)})});
     },
     "a 0,0 60x35 | b 10,0 50x20 | c 10,20 50x25"},
    {"FitLeavesOutWhatIsInvisible",
     [] {
       const auto boxes = [] {
         return std::vector<ObjectRef>{sized("b", 50, 20), sized("hidden", 80, 90, {Visible = false})};
       };
       return frame("a", {Layout = Arrange::List},
                    {frame("list", {FitContent = Axis::XY, Layout = Arrange::List}, boxes()),
                     frame("pile", {FitContent = Axis::XY}, boxes())});
     },
     "a 0,0 0x0 | list 0,0 50x20 | b 0,0 50x20 | hidden 0,0 80x90 | pile 0,20 50x20 | b 0,20 50x20 | "
     "hidden 0,20 80x90"},
    {"FitWithoutALayoutHoldsEveryFarEdge",
     [] {
       return frame("a", {FitContent = Axis::XY},
                    {frame("b", {Size = Length2(0.5, 20, 0, 10), Position = Length2(0, 10, 0, 5)}),
                     frame("c", {Size = Length2(0, 10, 0, 10), Position = Length2(0.5, 0, 0.5, 0),
                                 AnchorPoint = Vector2{0.5, 0.5}}),
                     frame("d", {Size = Length2(1, 0, 1, 0)})});
     },
     "a 0,0 60x15 | b 10,5 50x10 | c 25,2.5 10x10 | d 0,0 60x15"},
    {"AFittedFrameKeepsToTheLimitsOfItsChildren",
     [] {
       const auto wide = [](const std::string& name, Vector2 least, Vector2 most) {
         return frame(name, {Size = Length2(0.5, 60, 0, 10), MinSize = least, MaxSize = most});
       };
       return frame("a", {Layout = Arrange::List},
                    {frame("b", {FitContent = Axis::XY}, {wide("c", {0, 0}, {80, 80})}),
                     frame("d", {FitContent = Axis::XY}, {wide("e", {150, 0}, {200, 80})})});
     },
     "a 0,0 0x0 | b 0,0 80x10 | c 0,0 80x10 | d 0,10 150x10 | e 0,10 150x10"},
    {"WidthFitsBeforeHeight",
     [] {
       return frame("a", {FitContent = Axis::XY, Layout = Arrange::List},
                    {sized("b", 80, 10), frame("c", {Size = Length2(1, 0, 1, 0), SizeFrom = Side::Width})});
     },
     "a 0,0 80x90 | b 0,0 80x10 | c 0,10 80x80"},
    {"NestedFits",
     [] {
       ObjectRef box = sized("x", 7, 9);
       for (int i = 0; i < 40; ++i) {
         box = create(Kind::Frame,
                      {Size = Length2(1, 0, 1, 0),
                       FitContent = i % 3 == 0   ? Axis::XY
                                    : i % 3 == 1 ? Axis::Y
                                                 : Axis::X,
                       Layout = i % 2 ? Arrange::List : Arrange::None, PaddingTop = Length{0, 1}},
                      {box});
       }
       return box;
     },
     "x 0,40 7x9"},
    {"CanvasIsNeverSmallerThanItsWindow",
     [] {
       return create(
           Kind::ScrollingFrame, {Name = "a", Size = Length2(0, 100, 0, 100), CanvasSize = Length2(0, 0, 2, 50)},
           {frame("b", {Size = Length2(1, 0, 0.5, 0), Position = Length2(0, 0, 1, 0), AnchorPoint = Vector2{0, 1}})});
     },
     "a 0,0 100x100 | b 0,125 100x125"},
    {"PaddingOfACanvasCountsFromTheFrame",
     [] {
       return create(Kind::ScrollingFrame,
                     {Name = "a", Size = Length2(0, 100, 0, 100), CanvasSize = Length2(0, 0, 3, 0),
                      PaddingTop = Length{0.1, 0}, PaddingBottom = Length{0.2, 0}},
                     {frame("b", {Size = Length2(1, 0, 1, 0)})});
     },
     "a 0,0 100x100 | b 0,10 100x270"},
    {"AFittedCanvasCountsFromItsWindow",
     [] {
       return create(Kind::ScrollingFrame,
                     {Name = "a", Size = Length2(0, 100, 0, 100), FitCanvas = Axis::Y, Layout = Arrange::List,
                      PaddingTop = Length{0, 10}, VerticalAlignment = Align::End, CanvasPosition = Vector2{0, 15}},
                     {frame("b", {Size = Length2(1, 0, 1, 0)}), sized("c", 10, 30)});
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
    const Length2 size = box->get(Size);
    box->set(Size = Length2(0, 33, 0, 44));
    engine.layouter().update();
    box->setParent(nullptr);
    describe(*box);
    box->set(Size = size);
    box->setParent(screen.get());
    EXPECT_EQ(describe(*box), test.expected);
  }
}

TEST_F(LayoutTest, TextsFitThemselvesAndWrapAtTheirWidth) {
  const std::string words = "A text of some words that needs more than one line";
  const auto measured = [&](double width) { return engine::measure(words, {}, 16, width); };
  const auto label = [&](const Attributes& more) {
    return create(Kind::TextLabel,
                  {Text = words, TextSize = 16, PaddingLeft = Length{0, 5}, PaddingTop = Length{0, 3}, more});
  };
  const Vector2 padding{5, 3};
  const ObjectRef wide = label({FitContent = Axis::XY});
  const ObjectRef limited = label({FitContent = Axis::XY, TextWrap = true, MaxSize = Vector2{150, 1000}});
  const ObjectRef high = label({FitContent = Axis::Y, TextWrap = true, Size = Length2(0.5, 0, 0, 0)});
  const ObjectRef narrowed =
      label({FitContent = Axis::Y, TextWrap = true, Size = Length2(1, 0, 0, 0), MaxSize = Vector2{120, 1000}});
  const ObjectRef last = sized("last", 10, 10);
  layer({frame("list", {Size = Length2(0, 240, 0, 0), Layout = Arrange::List}, {wide, limited, high, narrowed, last})});
  EXPECT_EQ(wide->get(SizeOnScreen), measured(0) + padding);
  EXPECT_EQ(limited->get(SizeOnScreen), measured(145) + padding);
  EXPECT_EQ(high->get(SizeOnScreen), (Vector2{120, measured(115).y + 3}));
  EXPECT_EQ(narrowed->get(SizeOnScreen), high->get(SizeOnScreen));

  const double top = last->get(PositionOnScreen).y;
  high->set(Text = "short");
  EXPECT_EQ(last->get(PositionOnScreen).y, top - measured(115).y + engine::measure("short", {}, 16).y);
}

// What the listeners of every named box hear, as "name Reading x,y".
class ReportTest : public LayoutTest {
 protected:
  void watch(const ObjectRef& box) {
    const auto listen = [&](const char* what, Reading<Vector2> reading) {
      _connections.push_back(box->on(changed(reading), [this, what, reading](Object& object) {
        const Vector2 value = object.get(reading);
        std::ostringstream line;
        line << object.get(Name) << " " << what << " " << value.x << "," << value.y;
        _heard.push_back(line.str());
      }));
    };
    listen("size", SizeOnScreen);
    listen("place", PositionOnScreen);
    listen("content", ContentSize);
    listen("canvas", CanvasExtent);
  }
  std::vector<std::string> frame() {
    engine.step(0);
    return std::exchange(_heard, {});
  }

 private:
  std::vector<std::string> _heard;
  std::vector<Connection> _connections;
};
using Heard = std::vector<std::string>;

TEST_F(ReportTest, ChildrenTellBeforeParentsAndEachValueOnce) {
  const ObjectRef row = sized("row", 100, 10);
  const ObjectRef list =
      ::frame("list", {Size = Length2(0, 100, 0, 0), FitContent = Axis::Y, Layout = Arrange::List}, {row});
  watch(list);
  watch(row);
  EXPECT_EQ(frame(), Heard{});  // outside the live tree
  const ObjectRef screen = layer({list});
  EXPECT_EQ(frame(),
            (Heard{"row size 100,10", "row place 0,0", "list size 100,10", "list place 0,0", "list content 100,10"}));
  EXPECT_EQ(frame(), Heard{});

  row->set(Size = Length2(0, 100, 0, 30));
  EXPECT_EQ(row->get(SizeOnScreen), (Vector2{100, 30}));  // current before anybody is told
  row->set(Size = Length2(0, 100, 0, 10));
  EXPECT_EQ(frame(), Heard{});
  list->set(Position = Length2(0, 5, 0, 0), Visible = false);
  EXPECT_EQ(frame(), (Heard{"row place 5,0", "list place 5,0"}));
  list->setParent(nullptr);
  EXPECT_EQ(frame(), Heard{});
  list->setParent(screen.get());
  EXPECT_EQ(frame(), Heard{});
}

TEST_F(ReportTest, SixNestedFramesThatFitThemselvesSettleInOneFrame) {
  ObjectRef box = sized("box", 10, 10);
  std::vector<Connection> connections;
  for (int i = 0; i < 6; ++i) {
    const ObjectRef around = create(Kind::Frame, {Name = "around"}, {box});
    connections.push_back(box->on(changed(SizeOnScreen), [around](Object& inner) {
      const Vector2 size = inner.get(SizeOnScreen);
      around->set(Size = Length2(0, size.x + 2, 0, size.y + 2));
    }));
    box = around;
  }
  layer({box});
  engine.step(0);
  EXPECT_EQ(box->get(SizeOnScreen), (Vector2{22, 22}));
}

TEST_F(ReportTest, AScrolledFrameTellsWhereItsContentIs) {
  const ObjectRef inner = sized("inner", 10, 10);
  const ObjectRef row = ::frame("row", {Size = Length2(1, 0, 0, 300)}, {inner});
  const ObjectRef scroller =
      create(Kind::ScrollingFrame,
             {Name = "scroller", Size = Length2(0, 100, 0, 100), FitCanvas = Axis::Y, Layout = Arrange::List}, {row});
  layer({scroller});
  watch(scroller);
  watch(inner);
  EXPECT_EQ(frame(), (Heard{"inner size 10,10", "inner place 0,0", "scroller size 100,100", "scroller place 0,0",
                            "scroller content 100,300", "scroller canvas 100,300"}));
  scroller->set(CanvasPosition = Vector2{0, 50});
  EXPECT_EQ(frame(), Heard{"inner place 0,-50"});
}

TEST_F(ReportTest, AShrunkenCanvasCutsThePosition) {
  const ObjectRef row = sized("row", 10, 300);
  const ObjectRef scroller =
      create(Kind::ScrollingFrame,
             {Name = "scroller", Size = Length2(0, 100, 0, 100), FitCanvas = Axis::Y, CanvasPosition = Vector2{0, 150}},
             {row});
  std::vector<double> positions;
  const Connection connection =
      scroller->on(changed(CanvasPosition), [&](Object& object) { positions.push_back(object.get(CanvasPosition).y); });
  layer({scroller});
  frame();
  row->set(Size = Length2(0, 10, 0, 220));
  watch(row);
  EXPECT_EQ(scroller->get(CanvasPosition), (Vector2{0, 150}));
  EXPECT_EQ(frame(), (Heard{"row size 10,220", "row place 0,-120"}));
  EXPECT_EQ(positions, std::vector<double>{120});
}

TEST_F(ReportTest, ATextTellsWhatIsSeenOfIt) {
  const ObjectRef label = create(Kind::TextLabel, {Text = "a", Size = Length2(0, 50, 0, 20), TextEllipsis = true});
  Heard heard;
  const Connection shown = label->on(changed(ShownText), [&] { heard.push_back(label->get(ShownText)); });
  const Connection extent = label->on(changed(TextExtent), [&] { heard.emplace_back("extent"); });
  layer({label});
  frame();
  EXPECT_EQ(std::exchange(heard, {}), (Heard{"extent", "a"}));
  label->set(Text = "a long text");
  frame();
  EXPECT_EQ(std::exchange(heard, {}), (Heard{"extent", label->get(ShownText)}));
  label->set(PaddingLeft = Length{0, 25});
  frame();
  EXPECT_EQ(std::exchange(heard, {}), (Heard{"extent", label->get(ShownText)}));
}

TEST_F(ReportTest, AHandlerMayDestroyWhatIsStillToBeTold) {
  const ObjectRef child = sized("child", 10, 10);
  const ObjectRef parent = ::frame("parent", {FitContent = Axis::XY}, {child});
  watch(parent);
  const Connection connection = child->on(changed(SizeOnScreen), [&] { parent->destroy(); });
  layer({parent});
  EXPECT_EQ(frame(), Heard{});
  EXPECT_FALSE(child);
}

TEST_F(LayoutTest, ATableThatBecomesAListGivesItsCellsBack) {
  const ObjectRef cell = frame("cell", {Size = Length2(0, 10, 0, 10)});
  const ObjectRef table = frame("table", {Size = Length2(0, 100, 0, 100), Layout = Arrange::Table},
                                {frame("row", {Size = Length2(0, 100, 0, 100)}, {cell})});
  const ObjectRef screen = layer({table});
  EXPECT_EQ(cell->get(SizeOnScreen), (Vector2{100, 100}));
  table->set(Layout = Arrange::List);
  EXPECT_EQ(cell->get(SizeOnScreen), (Vector2{10, 10}));
}

TEST_F(LayoutTest, LayersStandByThemselvesInTheirOrder) {
  engine.host().screen.inset.set({10, 20, 30, 40});
  const auto screen = [&](const char* name, int order, bool aboveBlur = false) {
    return create(Kind::ScreenLayer, {Name = name, DisplayOrder = order, AboveBlur = aboveBlur},
                  {frame("full", {Size = Length2(1, 0, 1, 0)})});
  };
  const ObjectRef inside = screen("inside", 1, true);
  const ObjectRef holder = frame(
      "holder", {Size = Length2(0, 50, 0, 50), Position = Length2(0, 7, 0, 7), ClipsDescendants = true}, {inside});
  const ObjectRef page = create(Kind::ScreenLayer, {Name = "page", DisplayOrder = 1}, {holder});
  const ObjectRef top = screen("top", 2);
  for (const ObjectRef& each : {top, page}) each->setParent(&engine.root());

  const auto order = [&] {
    std::string names;
    for (const Object* const layer : engine::shownLayers(engine)) names += layer->get(Name) + " ";
    return names;
  };
  EXPECT_EQ(describe(*inside), "full 0,0 360x540");
  EXPECT_EQ(engine.layouter().area(), Rect(10, 20, 370, 560));
  EXPECT_EQ(order(), "page inside top ");
  engine.host().screen.setBlur(true);
  EXPECT_EQ(order(), "page top inside ");
  holder->set(Visible = false);
  EXPECT_EQ(order(), "page top ");
  holder->set(Visible = true);
  page->set(Enabled = false);
  EXPECT_EQ(order(), "top ");
  engine.host().screen.viewport.set({200, 100});
  EXPECT_EQ(describe(*inside), "full 0,0 160x40");  // laid out, though hidden
  inside->setParent(nullptr);
  EXPECT_EQ(describe(*inside), "full 0,0 0x0");
}

TEST_F(LayoutTest, ChildrenAreDrawnByZIndexThenInsertion) {
  const ObjectRef parent = frame("parent", {},
                                 {frame("a", {ZIndex = 2}), frame("b", {}), frame("c", {Visible = false}),
                                  frame("d", {}), frame("e", {ZIndex = -1}), create(Kind::ScreenLayer)});
  std::string names;
  for (const Object* const child : engine::shownChildren(*parent)) names += child->get(Name);
  EXPECT_EQ(names, "ebda");
}

// The same tree, changed step by step, must stand as one that was laid out at once.
TEST_F(LayoutTest, ChangesLeadToWhatAFreshLayoutGives) {
  std::mt19937 random(7);
  const auto pick = [&](int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); };
  const auto length = [&] { return Length{pick(3) / 4.0, double(pick(40))}; };
  const auto change = [&](Object& box) {
    switch (pick(14)) {
      case 0:
      case 1: return box.set(Size = Length2(length(), length()));
      case 2: return box.set(Position = Length2(length(), length()));
      case 3: return box.set(FitContent = static_cast<Axis>(pick(4)));
      case 4: return box.set(Layout = static_cast<Arrange>(pick(4)));
      case 5: return box.set(FillDirection = static_cast<Axis>(pick(3)));
      case 6: return box.set(PaddingLeft = Length{0, double(pick(9))}, PaddingBottom = Length{0, double(pick(9))});
      case 7: return box.set(Visible = pick(3) > 0);
      case 8: return box.set(LayoutOrder = pick(3));
      case 9: return box.set(Gap = length(), CellSize = Length2(length(), length()));
      case 10:
        return box.set(HorizontalAlignment = static_cast<Align>(pick(3)),
                       VerticalAlignment = static_cast<Align>(pick(3)));
      case 11: return box.set(MinSize = Vector2{double(pick(30)), 0}, SizeFrom = static_cast<Side>(pick(3)));
      case 12: return box.set(CanvasSize = Length2(length(), length()), FitCanvas = static_cast<Axis>(pick(4)));
      case 13: return box.set(CanvasPosition = Vector2{0, double(pick(9))}, AspectRatio = pick(3) / 2.0);
    }
  };
  std::vector<ObjectRef> boxes = {frame("box", {Size = Length2(1, 0, 1, 0)})};
  for (int i = 1; i < 30; ++i) {
    boxes.push_back(create(pick(5) ? Kind::Frame : Kind::ScrollingFrame, {Name = "box"}));
    boxes.back()->setParent(boxes[static_cast<std::size_t>(pick(i))].get());
  }
  const ObjectRef screen = layer({boxes.front()});
  for (int round = 0; round < 1000; ++round) {
    for (int changes = 1 + pick(3); changes > 0; --changes) change(*boxes[static_cast<std::size_t>(pick(30))]);
    if (pick(10) == 0) {
      Object& moved = *boxes[static_cast<std::size_t>(1 + pick(29))];
      Object& parent = *boxes[static_cast<std::size_t>(pick(30))];
      if (&parent != &moved && !parent.isInside(moved)) moved.setParent(&parent);
    }
    const std::string changed = describe(*boxes.front(), true);
    const ObjectRef fresh = screen->clone();
    fresh->setParent(&engine.root());
    ASSERT_EQ(changed, describe(*fresh, true)) << "in round " << round;
    fresh->destroy();
    engine.step(0);
  }
}

TEST_F(LayoutTest, AnInvisibleBoxMakesNoContentLarger) {
  const auto boxes = [] { return std::vector{sized("shown", 20, 10), sized("hidden", 90, 80, {Visible = false})}; };
  const Attributes small = {Size = Length2(0, 15, 0, 5)};
  const ObjectRef fitted = frame("fitted", {FitContent = Axis::XY}, boxes()), fixed = frame("fixed", small, boxes());
  const ObjectRef scrolling = create(Kind::ScrollingFrame, {small, FitCanvas = Axis::XY}, boxes());
  const ObjectRef screen = layer({fitted, fixed, scrolling});
  const Vector2 content{20, 10};
  EXPECT_EQ(fitted->get(SizeOnScreen), content);
  EXPECT_EQ(fixed->get(ContentSize), content);
  EXPECT_EQ(scrolling->get(CanvasExtent), content);
}

}  // namespace
