#include "engine/painting/Painter.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/input/HitTest.h"
#include "engine/input/Selection.h"
#include "engine/painting/Originals.h"

namespace {

using enum Kind;

const Attributes PLAIN = {BorderSizePixel = 0, BackgroundTransparency = 1};
const Attributes RED = {BorderSizePixel = 0, BackgroundColor = Color{1, 0, 0}};
const Attributes BLUE = {BorderSizePixel = 0, BackgroundColor = Color{0, 0, 1}};

class PainterTest : public testing::Test {
 protected:
  Rig rig{{.viewport = {100, 100}, .draws = true}};

  ObjectRef show(const std::vector<ObjectRef>& children, const Attributes& attributes = {}) {
    const ObjectRef layer = create(ScreenLayer, attributes, children);
    layer->setParent(&rig.engine().root());
    return layer;
  }
  std::string at(int x, int y) {  // "#rrggbb"
    const engine::Bitmap& screen = rig.engine().painter().screen();
    std::array<char, 8> text = {};
    std::snprintf(text.data(), text.size(), "#%06x", screen.row(y)[x] & 0xFFFFFF);
    return text.data();
  }
  using Rects = std::vector<engine::PixelRect>;
  Rects changes() {  // of the next frame
    rig.step();
    return rig.engine().painter().takeChanges();
  }
};

TEST_F(PainterTest, DrawsBoxesInOrderWithBordersAndTransparency) {
  show({create(Frame, {RED, Size = Length2(0, 50, 0, 50)}),
        create(Frame,
               {BLUE, Size = Length2(0, 50, 0, 50), Position = Length2(0, 25, 0, 25), BackgroundTransparency = 0.5}),
        create(Frame, {Size = Length2(0, 10, 0, 10), Position = Length2(0, 80, 0, 80), BackgroundColor = Color{0, 1, 0},
                       BorderSizePixel = 2, BorderColor = Color{1, 1, 1}})});
  EXPECT_EQ(at(10, 10), "#ff0000");
  EXPECT_EQ(at(40, 40), "#7f0080");
  EXPECT_EQ(at(79, 85), "#ffffff");
  EXPECT_EQ(at(77, 85), "#000000");
  EXPECT_EQ(at(80, 80), "#00ff00");
}

TEST_F(PainterTest, RotationTurnsAndScaleEnlargesABoxWithItsContent) {
  const ObjectRef child = create(Frame, {BLUE, Size = Length2(0, 10, 0, 10)});
  const ObjectRef box = create(Frame, {RED, Size = Length2(0, 40, 0, 20), Position = Length2(0, 30, 0, 40)}, {child});
  show({box});
  EXPECT_EQ(at(32, 42), "#0000ff");
  box->set(Rotation = 90);  // about its centre, 50, 50
  EXPECT_EQ(at(32, 42), "#000000");
  EXPECT_EQ(at(50, 65), "#ff0000");
  EXPECT_EQ(at(57, 32), "#0000ff");
  box->set(Rotation = 0, Scale = 2, AnchorPoint = Vector2{0, 0});
  EXPECT_EQ(at(48, 58), "#0000ff");
  EXPECT_EQ(at(99, 79), "#ff0000");
  EXPECT_EQ(at(29, 50), "#000000");
}

TEST_F(PainterTest, ABoxShowsTheColoursThatItHasAndNoOthers) {
  const ObjectRef box = create(Frame, {Size = 50, Position = 10});
  show({create(Frame, {BLUE, Size = WHOLE}), box});
  EXPECT_EQ(at(30, 30), "#0000ff");
  box->set(BorderColor = Color(1, 0, 0));
  EXPECT_EQ(at(9, 30), "#ff0000");
  EXPECT_EQ(at(30, 30), "#0000ff");
  box->set(BackgroundColor = Color(Color(1, 0, 0), 0.5), BackgroundTransparency = 0.5);  // one veil behind another
  EXPECT_EQ(at(30, 30), "#4000bf");
}

TEST_F(PainterTest, ATransparentBoxFadesAllThatItHolds) {
  const ObjectRef child = create(Frame, {BLUE, Size = Length2(0, 20, 0, 20)});
  const ObjectRef page =
      create(Frame, {Size = Length2(0, 50, 0, 50)}, {create(Frame, {Size = Length2(0, 50, 0, 50)}, {child})});
  show({create(Frame, {RED, Size = Length2(0, 100, 0, 100)}), page});
  page->set(Transparency = 0.5);
  EXPECT_EQ(at(10, 10), "#7f0080");
  child->set(Transparency = 0.5);
  EXPECT_EQ(at(10, 10), "#bf0040");
  page->set(Transparency = 1.0);
  EXPECT_EQ(at(10, 10), "#ff0000");
}

TEST_F(PainterTest, ClipsWhatStandsInAClippingBox) {
  const ObjectRef box =
      create(Frame, {PLAIN, Size = Length2(0, 50, 0, 50)}, {create(Frame, {RED, Size = Length2(0, 90, 0, 90)})});
  show({box});
  EXPECT_EQ(at(70, 70), "#ff0000");
  box->set(ClipsDescendants = true);
  EXPECT_EQ(at(49, 49), "#ff0000");
  EXPECT_EQ(at(50, 49), "#000000");
}

TEST_F(PainterTest, ATurnedBoxClipsAlongItsTurnedEdges) {
  const ObjectRef ground = create(Frame, {BLUE, Size = Length2(0, 100, 0, 100)});
  show({ground, create(Frame,
                       {PLAIN, Size = Length2(0, 50, 0, 50), Position = Length2(0, 25, 0, 25), Rotation = 45,
                        ClipsDescendants = true},
                       {create(Frame, {RED, Size = Length2(0, 90, 0, 90), Position = Length2(0, -20, 0, -20)})})});
  EXPECT_EQ(at(50, 50), "#ff0000");
  EXPECT_EQ(at(50, 17), "#ff0000");  // its upper corner
  EXPECT_EQ(at(30, 30), "#0000ff");
  EXPECT_EQ(at(70, 70), "#0000ff");
}

TEST_F(PainterTest, WhatScrollsKeepsItsDistances) {
  std::vector<ObjectRef> rows;
  for (int i = 0; i < 20; ++i) {
    rows.push_back(create(Frame, {i % 2 ? RED : BLUE, Size = Length2(1, 0, 0, 12.3)},
                          {create(TextLabel, {PLAIN, Size = Length2(1, 0, 1, 0), Text = "Row", TextSize = 10})}));
  }
  const ObjectRef list = create(
      ScrollingFrame,
      {PLAIN, Size = Length2(1, 0, 1, 0), Layout = Arrange::List, FitCanvas = Axis::Y, ScrollBarThickness = 0}, rows);
  show({list});
  const engine::Bitmap before = rig.engine().painter().screen();
  for (const double by : {0.3, 2.6, 7.45}) {
    list->set(CanvasPosition = Vector2{0, by});
    const engine::Bitmap& now = rig.engine().painter().screen();
    const int shift = static_cast<int>(std::lround(by));
    EXPECT_TRUE(std::equal(now.row(0), now.row(100 - shift), before.row(shift))) << by;
  }
}

// Of a long list only what reaches into the window is drawn and touched. Here a far row comes to do so.
TEST_F(PainterTest, AFarRowShowsOnceItReachesIntoTheWindow) {
  struct Case {
    const char* what;
    std::function<void(Object& row, Object& child)> change;
    bool isTouched = true;
  };
  const std::vector<Case> cases = {
      {"hangs over", [](Object&, Object& child) { child.set(Position = Length2(0, 0, 0, -3000)); }},
      {"enlarged", [](Object& row, Object&) { row.set(Scale = 1000); }},
      {"turned",
       [](Object&, Object& child) {
         child.set(Size = Length2(0, 7000, 0, 100), Position = Length2(0, -3450, 0, 0), Rotation = 90);
       },
       false},
      {"comes first", [](Object& row, Object&) { row.set(LayoutOrder = -1); }},
      {"cloned", [](Object& row, Object&) {
         const ObjectRef early = row.clone();
         early->set(LayoutOrder = -1);
         early->setParent(row.parent());
       }}};
  for (const Case& test : cases) {
    std::vector<ObjectRef> rows;
    for (int i = 0; i < 200; ++i) {
      rows.push_back(create(Frame, {PLAIN, Size = Length2(1, 0, 0, 20), AnchorPoint = Vector2{0.5, 0.5}}));
    }
    const ObjectRef child = create(Frame, {RED, Size = Length2(1, 0, 1, 0), Active = true});
    child->setParent(rows[150].get());
    const ObjectRef list =
        create(ScrollingFrame, {PLAIN, Size = Length2(1, 0, 1, 0), Layout = Arrange::List, FitCanvas = Axis::Y}, rows);
    const ObjectRef layer = show({list});
    EXPECT_EQ(at(50, 10), "#000000") << test.what;
    test.change(*rows[150], *child);
    EXPECT_EQ(at(50, 10), "#ff0000") << test.what;
    EXPECT_EQ(engine::hitTest(rig.engine(), {50, 10}).stop != list.get(), test.isTouched) << test.what;
    layer->destroy();
  }
}

TEST_F(PainterTest, AHintIsNotTakenForTypedText) {
  const ObjectRef box = create(TextBox, {PLAIN, Size = Length2(1, 0, 1, 0), TextSize = 90, PlaceholderText = "I"});
  show({box});
  const auto brightness = [&](const Color& typed, const Color& hint, const std::string& text) {
    box->set(TextColor = typed, PlaceholderColor = hint, Text = text);
    return at(50, 50);
  };
  const Color white{1, 1, 1};
  const Color light = rgb(189, 190, 190);
  const Color grey = rgb(128, 128, 128);
  EXPECT_EQ(brightness(white, white, "I"), "#ffffff");
  EXPECT_EQ(brightness(white, white, ""), "#8f8f8f");
  EXPECT_EQ(brightness(light, white, ""), "#8f8f8f");
  EXPECT_EQ(brightness(white, Color{white, 0.3}, ""), "#8f8f8f");  // a faint hint is not made fainter still
  EXPECT_EQ(brightness(white, grey, ""), "#808080");               // that is a hint's own colour
}

TEST_F(PainterTest, DrawsPicturesAtTheSizeInUse) {
  const ObjectRef picture = create(ImageLabel, {PLAIN, Size = Length2(0, 96, 0, 96),
                                                Image = "UniApp/graphic/profilemask", ImageColor = Color{0, 1, 0}});
  show({picture});
  EXPECT_EQ(at(1, 1), "#00ff00");
  EXPECT_EQ(at(48, 48), "#000000");
  EXPECT_EQ(at(97, 48), "#000000");
  picture->set(Image = "kvrasset://textures/ui/UniApp/graphic/gradient_0_100.png", ImageTransparency = 0.5);
  EXPECT_EQ(at(48, 95), "#007f00");
  EXPECT_LT(at(48, 3), "#000800");
  picture->set(Image = "somewhere://else", ImageTransparency = 0, ImageColor = Color{1, 1, 1});
  EXPECT_EQ(at(48, 48), "#c4c4c4");
}

TEST_F(PainterTest, SlicesKeepTheirCornersAndMirroredPicturesTurnOver) {
  show({create(ImageLabel, {PLAIN, Size = Length2(0, 90, 0, 40), Image = "UniApp/buttons/buttonStroke",
                            SliceCenter = Rect(8, 8, 9, 9)}),
        create(ImageLabel, {PLAIN, Size = Length2(0, -20, 0, 20), Position = Length2(0, 0, 0, 60),
                            Image = "UniApp/dropdown/gr-tip-left"})});
  EXPECT_EQ(at(0, 0), "#000000");
  EXPECT_EQ(at(45, 0), "#ffffff");  // a line of one pixel all along
  EXPECT_EQ(at(45, 1), "#000000");
  EXPECT_EQ(at(89, 20), "#ffffff");
  EXPECT_EQ(at(1, 62), "#ffffff");  // the flat side
  EXPECT_EQ(at(18, 62), "#000000");
}

TEST_F(PainterTest, ATintIsTheSameColourAsABackground) {
  const ObjectRef box = create(Frame, {RED, Size = Length2(0, 50, 0, 100)});
  const ObjectRef picture = create(ImageLabel, {PLAIN, Size = Length2(0, 50, 0, 100), Position = Length2(0, 50, 0, 0),
                                                Image = "UniApp/graphic/itemCard-Background"});
  show({box, picture});
  for (int shade = 0; shade < 256; ++shade) {
    const Color color = rgb(shade, 255 - shade, 35);
    box->set(BackgroundColor = color);
    picture->set(ImageColor = color);
    EXPECT_EQ(at(75, 50), at(25, 50));
  }
}

TEST_F(PainterTest, SlicesAreWholeAtAnyScale) {
  rig.host().screen.scale.set(1.5);
  show({create(ImageLabel, {PLAIN, Size = Length2(0, 60, 0, 40), Image = "UniApp/buttons/buttonStroke",
                            SliceCenter = Rect(8, 8, 9, 9)})});
  for (int i = 0; i < 4; ++i) {  // the same line on every side
    EXPECT_EQ(at(45, i), i < 2 ? "#ffffff" : "#000000");
    EXPECT_EQ(at(45, 59 - i), at(45, i));
    EXPECT_EQ(at(i, 30), at(45, i));
    EXPECT_EQ(at(89 - i, 30), at(45, i));
  }
}

TEST_F(PainterTest, DrawsOnlyWhatChanged) {
  const ObjectRef box = create(Frame, {RED, Size = Length2(0, 50, 0, 50)});
  const ObjectRef layer = show({create(Frame, {BLUE, Size = Length2(1, 0, 1, 0)}), box});
  EXPECT_EQ(changes(), (Rects{{0, 0, 100, 100}}));
  EXPECT_EQ(changes(), Rects());
  box->set(Name = "Other");
  EXPECT_EQ(changes(), Rects());
  box->set(Position = Length2(0, 10, 0, 0));
  EXPECT_EQ(changes(), (Rects{{0, 0, 60, 50}}));
  EXPECT_EQ(at(5, 5), "#0000ff");
  EXPECT_EQ(at(55, 5), "#ff0000");
  box->destroy();
  create(Frame, {RED, Size = Length2(0, 5, 0, 5)})->setParent(layer.get());
  EXPECT_EQ(at(55, 5), "#0000ff");
  EXPECT_EQ(at(4, 4), "#ff0000");
}

TEST_F(PainterTest, ABlurTintsTheLayersBelowIt) {
  show({create(Frame, {RED, Size = Length2(0, 50, 1, 0)})});
  show({create(Frame, {BLUE, Size = Length2(0, 50, 1, 0), Position = Length2(0, 50, 0, 0)})}, {AboveBlur = true});
  rig.host().screen.setBlur(true);
  EXPECT_EQ(at(10, 10), "#660000");
  EXPECT_EQ(at(60, 10), "#0000ff");
}

TEST_F(PainterTest, ResolutionScaleGivesMorePixels) {
  show({create(Frame, {RED, Size = Length2(0, 50, 0, 50)})});
  rig.host().screen.scale.set(2);
  EXPECT_EQ(rig.engine().painter().screen().width, 200);
  EXPECT_EQ(at(99, 99), "#ff0000");
  EXPECT_EQ(at(100, 99), "#000000");
}

TEST_F(PainterTest, APictureIsLoadedInALaterFrame) {
  const ObjectRef own = create(ImageLabel, {Image = "UniApp/icons/chat"});
  EXPECT_FALSE(own->get(IsLoaded));
  rig.step();
  rig.step();
  EXPECT_TRUE(own->get(IsLoaded));
  own->set(Image = "");
  EXPECT_FALSE(own->get(IsLoaded));
}

TEST_F(PainterTest, PicturesOfTheWebShowOnceTheyAreHere) {
  engine::Bitmap dot(2, 2);
  std::fill(dot.pixels.begin(), dot.pixels.end(), 0xFF00FF00);
  rig.answer("GET", "https://pictures.example/dot.png", 200, drawing::encodePng(dot));
  rig.answer("GET", "https://pictures.example/broken.png", 200, "no picture");
  const ObjectRef picture =
      create(ImageLabel, {PLAIN, Size = Length2(0, 50, 0, 50), Image = "https://pictures.example/dot.png"});
  const ObjectRef broken = create(ImageLabel, {PLAIN, Size = Length2(0, 50, 0, 50), Position = Length2(0, 50, 0, 0),
                                               Image = "https://pictures.example/broken.png"});
  show({picture, broken});
  EXPECT_EQ(at(25, 25), "#000000");
  rig.settle();
  EXPECT_TRUE(picture->get(IsLoaded));
  EXPECT_FALSE(broken->get(IsLoaded));
  EXPECT_EQ(at(25, 25), "#00ff00");
  EXPECT_EQ(at(75, 25), "#000000");
}

TEST_F(PainterTest, APictureThatGotLostOnItsWayComesLaterAndOneThatIsRefusedIsLeftAlone) {
  engine::Bitmap dot(1, 1);
  dot.pixels = {0xFF00FF00};
  rig.answer("GET", "*/lost.png",
             {httpReply(HttpProblem::NetFail), httpReply(503, ""), httpReply(200, drawing::encodePng(dot))});
  rig.answer("GET", "*/none.png", 404, "");
  const ObjectRef lost =
      create(ImageLabel, {PLAIN, Size = Length2(0, 50, 0, 50), Image = "https://pictures.example/lost.png"});
  show({lost, create(ImageLabel, {PLAIN, Size = 50, Image = "https://pictures.example/none.png"})});
  rig.advance(1);
  EXPECT_EQ(at(25, 25), "#000000");
  rig.advance(100, 0.1);
  EXPECT_EQ(at(25, 25), "#00ff00");
  EXPECT_TRUE(lost->get(IsLoaded));
  EXPECT_EQ(rig.requests().size(), 4);
}

TEST_F(PainterTest, ALostPictureIsAskedForWhileItIsSeenOnceAMinuteHoweverManyShowIt) {
  rig.answer("GET", "*", 503, "");
  const auto requestsIn = [this](double seconds) {
    const std::size_t before = rig.requests().size();
    rig.advance(seconds, 0.1);
    return rig.requests().size() - before;
  };
  const ObjectRef page = show({});
  for (int i = 0; i < 9; ++i) {
    create(ImageLabel, {Size = 50, Image = "https://pictures.example/dot.png"})->setParent(page.get());
    rig.advance(3);
  }
  EXPECT_LE(requestsIn(300), 5);
  page->set(Enabled = false);
  rig.step();
  EXPECT_EQ(requestsIn(300), 0);
  page->set(Enabled = true);
  EXPECT_EQ(requestsIn(1), 1);
}

TEST_F(PainterTest, WhatGrowsIsStretchedAndSharpOnceItRests) {
  const ObjectRef line = create(ImageLabel, {PLAIN, Size = Length2(0, 20, 0, 20), Image = "AE/Graphic/gr-nav-border"});
  show({line});
  const auto isSharp = [&] {  // the stroke is one pixel wide at any size
    const engine::Bitmap& drawn = rig.engine().painter().drawn();
    EXPECT_GT(drawn.row(10)[0] & 255, 128);
    return (drawn.row(10)[0] & 255) == 255 && (drawn.row(10)[1] & 255) == 0;
  };
  rig.step();
  EXPECT_TRUE(isSharp());
  for (const double size : {22, 24, 26}) {
    line->set(Size = Length2(0, size, 0, size));
    rig.step();
    EXPECT_FALSE(isSharp()) << size;
  }
  rig.step();
  EXPECT_TRUE(isSharp());
  EXPECT_EQ(changes().size(), 1);
  EXPECT_EQ(changes(), Rects());
}

TEST_F(PainterTest, APictureMayBeLongerThanAnyBitmap) {
  engine::Bitmap half(1, 2);
  half.pixels = {0xFFFF0000, 0xFF0000FF};
  rig.answer("GET", "*", 200, drawing::encodePng(half));
  const ObjectRef long_ =
      create(ImageLabel, {PLAIN, Size = Length2(1, 0, 0, 50000), Image = "https://pictures.example/a"});
  show({long_});
  rig.settle();
  EXPECT_EQ(at(50, 50), "#ff0000");
  long_->set(Position = Length2(0, 0, 0, -49900));
  EXPECT_EQ(at(50, 50), "#0000ff");
}

TEST_F(PainterTest, WhatStandsNowhereIsNotDrawn) {
  const double none = std::nan("");
  const Attributes picture = {PLAIN, Size = Length2(0, 50, 0, 50), Image = "UniApp/buttons/buttonFill"};
  const Attributes sliced = {picture, SliceCenter = Rect(8, 8, 9, 9)};
  const Attributes text = {PLAIN, Size = Length2(0, 50, 0, 50), Text = "Text", TextColor = Color{1, 1, 1}};
  const std::vector<Attributes> odd = {{Position = Length2(0, none, 0, 0)},
                                       {Position = Length2(0, 1e300, 0, 0)},
                                       {Size = Length2(0, HUGE_VAL, 0, none)},
                                       {Rotation = none},
                                       {Scale = none}};
  std::vector<ObjectRef> boxes = {create(ImageLabel, {picture, Size = Length2(0, 0, 0, 50), Rotation = 10}),
                                  create(ImageLabel, {sliced, Size = Length2(0, 50, 0, 0), Rotation = 10})};
  for (const Attributes& own : odd) {
    for (const Attributes& shown : {picture, sliced, text}) {
      boxes.push_back(create(shown.find(AttributeId::Text) ? TextLabel : ImageLabel, {shown, own}));
    }
  }
  show(boxes);
  for (const std::uint32_t pixel : rig.engine().painter().screen().pixels) ASSERT_EQ(pixel, 0xFF000000);
}

TEST_F(PainterTest, PicturesThatWereForgottenComeBack) {
  constexpr int COUNT = 25;  // of 4 MiB each
  rig.answer("GET", "*", 200, drawing::encodePng([] {
               engine::Bitmap large(1024, 1024);
               std::ranges::fill(large.pixels, 0xFF00FF00);
               return large;
             }()));
  const ObjectRef picture = create(ImageLabel, {PLAIN, Size = Length2(1, 0, 1, 0), ImageRectSize = Vector2{100, 100}});
  show({picture});
  for (int i = 0; i <= COUNT; ++i) {
    picture->set(Image = "https://pictures.example/" + std::to_string(i % COUNT));
    rig.settle();
    EXPECT_EQ(at(50, 50), "#00ff00") << i;
  }
  EXPECT_EQ(rig.requests().size(), COUNT);
}

TEST(Painter, PicturesDoNotPileUpWhereNobodyDrawsThem) {
  Rig rig;
  rig.answer("GET", "*", 200, drawing::encodePng(engine::Bitmap(1024, 1024)));  // 4 MiB
  std::vector<std::weak_ptr<const engine::Picture>> decoded;
  const Connection connection = rig.engine().painter().originals().decoded.connect(
      [&](const std::string&, const Shared<engine::Picture>& picture) { decoded.emplace_back(picture); });
  const ObjectRef picture = create(ImageLabel, {Size = WHOLE});
  const ObjectRef layer = create(ScreenLayer, {}, {picture});
  layer->setParent(&rig.engine().root());
  for (int i = 0; i < 40; ++i) {
    picture->set(Image = "https://pictures.example/" + std::to_string(i));
    rig.settle();
  }
  EXPECT_EQ(decoded.size(), 40);
  EXPECT_LE(std::ranges::count_if(decoded, [](const auto& one) { return !one.expired(); }), 24);
}

TEST_F(PainterTest, PreloadingEndsWhateverComesOfIt) {
  bool isOver = false;
  const std::vector<std::string> addresses = {"https://pictures.example/none.png", "UniApp/icons/chat", "nonsense", ""};
  rig.host().content.preload(addresses).andThen([&](Done) { isOver = true; });
  EXPECT_EQ(rig.host().content.queuedLoads(), 3);
  rig.advance(0.2);
  EXPECT_TRUE(isOver);
  EXPECT_EQ(rig.host().content.queuedLoads(), 0);
}

TEST_F(PainterTest, AHighlightStandsInTheSelectedObjectWhereverThatGoes) {
  const ObjectRef ring = create(Frame, {BLUE, Position = Length2(0, -5, 1, 0), Size = Length2(1, 10, 0, 5)});
  const ObjectRef button =
      create(TextButton, {RED, Position = Length2(0, 20, 0, 20), Size = Length2(0, 30, 0, 20), Highlight = ring});
  show({button, create(TextButton, {RED, Position = Length2(0, 70, 0, 20), Size = Length2(0, 20, 0, 20)})});
  EXPECT_EQ(at(16, 42), "#000000");
  rig.engine().selection().set(button);
  EXPECT_EQ(at(16, 42) + at(53, 42) + at(56, 42), "#0000ff#0000ff#000000");
  button->set(Size = Length2(0, 40, 0, 40));
  EXPECT_EQ(at(16, 42) + at(16, 62) + at(63, 62), "#000000#0000ff#0000ff");
  ring->set(Visible = false);
  EXPECT_EQ(at(16, 62), "#000000");
}

TEST_F(PainterTest, EmojiKeepTheirColoursAndFadeWithTheText) {
  const ObjectRef label = create(TextLabel, {PLAIN, Text = "🟥", TextSize = 60, Size = Length2(1, 0, 1, 0)});
  show({label});
  const auto red = [&] { return std::stoi(at(50, 50).substr(1, 2), nullptr, 16); };
  const int full = red();
  EXPECT_GT(full, 200);
  label->set(TextTransparency = 0.5);
  EXPECT_NEAR(red(), full / 2, 2);
}

TEST_F(PainterTest, AnotherLanguageDrawsItsOwnHanForms) {
  show(
      {create(TextLabel, {PLAIN, Text = "骨", TextColor = Color{1, 1, 1}, TextSize = 90, Size = Length2(1, 0, 1, 0)})});
  const std::vector<std::uint32_t> before = rig.engine().painter().screen().pixels;
  rig.host().locale.current.set("zh-tw");
  EXPECT_NE(rig.engine().painter().screen().pixels, before);
}

}  // namespace
